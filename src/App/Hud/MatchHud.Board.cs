/*
 * Paints the standings in two columns of rows that fly in below a title. The whole movement is
 * worked out from stateAge, so nothing about it is stored between frames. Places are counted in
 * the order of standings, which must therefore be sorted before DrawBoard runs.
 */
using System.Numerics;
using Engine.Rendering;

namespace Pexa.App.Hud;

sealed partial class MatchHud
{
    const float BoardAfter = 2.3f;

    /// <summary>Who goes on and who is out, the best on top.</summary>
    void DrawBoard()
    {
        // Negative during the wait, when the confetti is left alone as well.
        var age = stateAge - BoardAfter;
        if (age < 0)
            return;
        var isLast = match.Flow?.LastStage == true;
        confetti.Rain = isLast ? 40 : 0;
        var middle = Overlay.Size.X / 2;
        // When nobody has won, the result of Find fails the pattern and the question stays as the
        // title.
        var title =
            isLast && standings.Find(player => player.HasWon) is { Player.IsNull: false } winner
                ? Winner(winner)
                : "Who goes on?";
        Overlay.Word(title, new Vector2(middle, 78 - (1 - HudPaint.Pop(age * 3)) * 160), 62, HudPaint.Sun);
        var shown = 0;
        foreach (var player in standings)
        {
            // Before the last stage those who are out are passed over, and take up neither a row
            // nor a place number.
            if (player.IsOut && !player.HasWon && !isLast)
                continue;
            if (shown == 12)
                break;
            // The first row starts at 0.1 seconds and each further one 0.04 later, so once one has
            // not started, the rest haven't either.
            var comes = HudPaint.Pop(age * 3 - shown * 0.12f - 0.3f);
            if (comes <= 0)
                break;
            // Two columns of six; rows fly in from their own side.
            var side = shown < 6 ? -1 : 1;
            // The ninth row, with shown = 8, goes to the right column at a height of 172 + 2 * 74
            // = 320.
            var at = new Vector2(middle + side * 215 + side * (1 - comes) * 700, 172 + shown % 6 * 74);
            var isOwn = player.IsOwn;
            Overlay.Disc(
                at,
                new Vector2(408, 62),
                player.HasWon
                    ? isOwn
                        ? HudPaint.Pink
                        : Color.Hex("#4a48c8e8")
                    : Color.Hex("#25244ad0"),
                isOwn ? 4 : 0,
                round: 22
            );
            Overlay.Word(
                HudPaint.Place(shown + 1),
                at + new Vector2(-186, 0),
                28,
                player.HasWon ? HudPaint.Sun : HudPaint.Paper.WithAlpha(0.7f),
                TextAlign.Left
            );
            Overlay.Disc(at + new Vector2(-100, 0), new Vector2(30), ColorOf(player.Player), 4, HudPaint.Ink);
            Overlay.Word(
                NameOf(player),
                at + new Vector2(-76, 0),
                24,
                player.HasWon ? HudPaint.Paper : HudPaint.Paper.WithAlpha(0.65f),
                TextAlign.Left
            );
            Overlay.Icon(
                player.HasWon
                    ? isLast
                        ? HudIcon.Crown
                        : HudIcon.Tick
                    : HudIcon.Cross,
                at + new Vector2(174, 0),
                36 * comes,
                player.HasWon ? HudPaint.Mint : HudPaint.Red
            );
            shown++;
        }
    }
}
