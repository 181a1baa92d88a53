/*
 * Paints the display of a running round from the match, the standings and the components in the
 * world. DrawPlay fixes the order: rush lines come first so that all else lies over them, then the
 * clock and the own place, then a track for races or a score list otherwise, and last the held
 * item and the key hints. Between frames it keeps rush and progress, which glide towards their
 * targets by a fixed share per call, and heldFor, which adds up real time.
 */
using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Maths;
using Engine.Rendering;
using Engine.Transforms;
using Pexa.Client.Camera;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.GameRule.Components;
using Pexa.Common.GameRule.Race;
using Pexa.Common.Items;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.WinConditions;
using Pexa.Generated;

namespace Pexa.App.Hud;

sealed partial class MatchHud
{
    void DrawPlay(float delta)
    {
        DrawRush();
        if (IsRace)
            DrawWay();
        DrawTime();
        if (Own is { } own)
            DrawPlace(own);
        if (IsRace)
            DrawTrack();
        else
            DrawScores();
        DrawItem(delta);
        // Only in the first stage, for nine seconds, with the last half second fading: at 8.75 the
        // alpha is 0.5.
        if (match.Flow is { CurrentStage: 0 } && stateAge < 9 && Own is { IsOut: false })
            DrawKeys(Math.Min(1, (9 - stateAge) * 2));
    }

    /// <summary>Lines that rush past whoever is very fast.</summary>
    void DrawRush()
    {
        const float From = 9.5f,
            Full = 16;
        // Without a living character the speed counts as 0, so the lines fade out rather than
        // vanish at once.
        var speed =
            TryGetOwnCharacter(out var character)
            && World.TryGet(character, out KinematicCharacterBody body)
            && !dead.Contains(character)
                ? body.RelativeVelocity.Length()
                : 0;
        // Covers 15% of the gap per call, whatever the frame time. At a speed of 12.75 the target
        // is 0.5, and from rest the first step gives 0.075.
        rush += (Math.Clamp((speed - From) / (Full - From), 0, 1) - rush) * 0.15f;
        if (rush < 0.03f)
            return;
        var middle = Overlay.Size / 2;
        for (var i = 0; i < 26; i++)
        {
            // No line is stored: the seed from its number and the frame count makes it anew. All
            // values come from one sequence, so changing the order of the calls below changes the
            // picture.
            var random = new XorShift((uint)(i * 7919 + frames / 3 * 104729));
            var angle = (i + random.NextFloat()) * MathF.Tau / 26;
            var way = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            var length = random.NextFloat(90, 260) * rush;
            // On an oval near the edge of the picture: sideways between 0.9 and 1.1 times half the
            // width, so the middle stays free.
            var at = middle + way * new Vector2(middle.X * 1.05f, middle.Y * 1.12f) * random.NextFloat(0.86f, 1.05f);
            Overlay.Disc(
                at,
                new Vector2(length, random.NextFloat(2, 5)),
                Color.White.WithAlpha(0.5f * rush),
                angle: MathF.Atan2(way.Y, way.X)
            );
        }
    }

    float rush;

    void DrawTime()
    {
        var middle = new Vector2(Overlay.Size.X / 2, 42);
        var isHurry = state == GameFlowState.Play && lastSecond is > 0 and <= 10;
        // The fraction of the time left falls from 1 to 0 within each second, so the plate jumps
        // up and shrinks back. At 7.5 seconds left Ease gives 0.5 and the beat is 1.08.
        var beat = isHurry ? 1 + 0.16f * HudPaint.Ease(match.TimeLeft.GetValueOrDefault() % 1) : 1;
        Overlay.Disc(
            middle,
            new Vector2(172, 54) * beat,
            isHurry ? HudPaint.Red
                : multiplier.EnableTimerHighlight ? HudPaint.Pink
                : HudPaint.Plate,
            4
        );
        if (multiplier.EnableCounterNotification)
            Overlay.Word(multiplier.CounterStateAlias.Text, middle + new Vector2(122, 0), 44, HudPaint.Sun);
        Overlay.Icon(HudIcon.Clock, middle + new Vector2(-54, 0) * beat, 34 * beat);
        Overlay.Word(
            state == GameFlowState.Play && timeText.Length > 0 ? timeText : "--:--",
            middle + new Vector2(20, -1),
            34 * beat,
            HudPaint.Paper
        );
        // No marks when nobody is to pass.
        if (match.Flow is not { } flow || flow.RoundCtx.TeamsToPass == 0)
            return;
        // One mark for everyone who may go on; those who are through light up.
        var places = Math.Min(12, (int)flow.RoundCtx.TeamsToPass);
        // Centred below the clock: four marks lie at -39, -13, 13 and 39.
        for (var i = 0; i < places; i++)
            Overlay.Icon(
                places == 1 ? HudIcon.Crown : HudIcon.Flag,
                middle + new Vector2((i - (places - 1) / 2f) * 26, 46),
                i < through.Count ? 27 : 22,
                i < through.Count ? HudPaint.Sun : Color.White.WithAlpha(0.55f)
            );
    }

    void DrawPlace(in Standing own)
    {
        var inGame = 0;
        var place = 0;
        // The place counts only those still in: third in standings behind one who is out makes
        // second. It stays 0 for an own player who is out, but that case returns before it is
        // used.
        foreach (var player in standings)
        {
            if (player.IsOut)
                continue;
            inGame++;
            if (player.Player == own.Player)
                place = inGame;
        }
        if (own.IsOut || own.HasPassed)
        {
            var watched = Watched();
            Overlay.Word(
                own.IsOut ? "You are out." : "You're through!",
                new Vector2(Overlay.Size.X / 2, Overlay.Size.Y - 98),
                24,
                HudPaint.Paper
            );
            if (!watched.IsNull)
                Overlay.Word(
                    $"Watching {NameOf(watched)}",
                    new Vector2(Overlay.Size.X / 2, Overlay.Size.Y - 64),
                    32,
                    ColorOf(watched)
                );
            Overlay.Word(
                own.IsOut ? "Space: watch another      Enter: next match" : "Space: watch another",
                new Vector2(Overlay.Size.X / 2, Overlay.Size.Y - 32),
                19,
                HudPaint.Sun
            );
            return;
        }
        // Without a flow nobody passes, so the place keeps the plain colour.
        var isIn = place <= (match.Flow?.RoundCtx.TeamsToPass ?? 0);
        Overlay.Word(
            HudPaint.Place(place),
            new Vector2(24, 54),
            70,
            isIn ? HudPaint.Sun : HudPaint.Paper,
            TextAlign.Left
        );
        // Moves aside for places of two digits, which are wider.
        Overlay.Word(OfAll(inGame), new Vector2(place > 9 ? 168 : 136, 70), 24, HudPaint.Paper, TextAlign.Left);
    }

    /// <summary>The player whom the camera follows.</summary>
    Entity Watched()
    {
        // The first match is enough; a null entity tells the caller to leave out the name.
        foreach (var row in World.Query<CameraFollowsMe, PlayerLink>())
            return row.Get<PlayerLink>().PlayerEntity;
        return Entity.Null;
    }

    static string OfAll(int count) =>
        count switch
        {
            12 => "of 12",
            6 => "of 6",
            _ => $"of {count}",
        };

    /// <summary>The whole race at the right edge, everyone on it by progress.</summary>
    void DrawTrack()
    {
        var x = Overlay.Size.X - 44;
        var top = 150f;
        var bottom = Overlay.Size.Y - 190;
        Overlay.Disc(new Vector2(x, (top + bottom) / 2), new Vector2(18, bottom - top + 18), HudPaint.Plate, 3);
        Overlay.Icon(HudIcon.Flag, new Vector2(x + 4, top - 26), 38, HudPaint.Sun);
        // From last to first, so the leaders lie on top where marks overlap. The own mark is left
        // out here and painted after all others.
        for (var i = standings.Count - 1; i >= 0; i--)
        {
            var player = standings[i];
            if (player.IsOut || player.IsOwn)
                continue;
            // Shifted by -5, 0 or 5 in turn, so that players at the same point stay apart.
            Overlay.Disc(
                new Vector2(x + (i % 3 - 1) * 5, PlaceOn(player)),
                new Vector2(17),
                ColorOf(player.Player),
                3,
                HudPaint.Ink
            );
        }
        if (Own is not { IsOut: false } own)
            return;
        Overlay.Disc(new Vector2(x, PlaceOn(own)), new Vector2(30), HudPaint.Sun, 4, HudPaint.Ink);
        Overlay.Word("YOU", new Vector2(x - 24, PlaceOn(own)), 19, HudPaint.Sun, TextAlign.Right);

        // Progress 0 lies at the bottom and 1 at the top.
        float PlaceOn(in Standing player) => bottom + (top - bottom) * Smooth(player);
    }

    /// <summary>
    /// The progress last shown for each player, which trails the real one.
    /// </summary>
    readonly Dictionary<Entity, float> progress = [];

    /// <summary>Progress is told gate by gate; the marks glide.</summary>
    float Smooth(in Standing player)
    {
        // A player not seen before starts from 0. Each call moves the value on by 6% of the gap
        // and stores it, so this is not a mere read: from 0 towards 0.5 it gives 0.03.
        var shown = progress.GetValueOrDefault(player.Player);
        return progress[player.Player] = shown + (player.Progress - shown) * 0.06f;
    }

    void DrawScores()
    {
        // A goal of 0 means none, and then the score stands alone.
        var goal = World.TrySingleton(out WinScoreInfo info) ? info.Score : 0;
        var y = 120f;
        var rank = 0;
        foreach (var player in standings)
        {
            if (player.IsOut)
                continue;
            // The first five still in, and the own player wherever they are. Rows skipped take no
            // height, so an own player who is ninth comes right below the fifth.
            if (++rank > 5 && !player.IsOwn)
                continue;
            var right = Overlay.Size.X - 20;
            Overlay.Disc(
                new Vector2(right - 125, y),
                new Vector2(250, 32),
                !player.IsOwn ? HudPaint.Plate : HudPaint.Pink,
                !player.IsOwn ? 0 : 3
            );
            Overlay.Disc(new Vector2(right - 232, y), new Vector2(20), ColorOf(player.Player), 3, HudPaint.Ink);
            Overlay.Word(NameOf(player), new Vector2(right - 214, y), 18, HudPaint.Paper, TextAlign.Left);
            Overlay.Word(
                goal > 0 ? $"{player.Score}/{goal}" : player.Score.ToString(),
                new Vector2(right - 14, y),
                21,
                HudPaint.Sun,
                TextAlign.Right
            );
            y += 36;
        }
    }

    void DrawItem(float delta)
    {
        if (
            !TryGetOwnCharacter(out var character)
            || !World.TryGet(character, out ItemHandCharacter hand)
            || hand.Type == ItemType.None
        )
        {
            // Empty hands restart the clock, so the hints return with the next item. Going
            // straight from one item to another doesn't restart it.
            heldFor = 0;
            return;
        }
        heldFor += delta;
        var view =
            World.TrySingleton(out ItemsViewDataTable table)
            && table.TryGetItemProgressBarData(hand.Type, out var found)
                ? found
                : default;
        World.TryGet(character, out ItemConsumableData left);
        var middle = new Vector2(Overlay.Size.X - 150, Overlay.Size.Y - 74);
        Overlay.Disc(middle, new Vector2(260, 84), HudPaint.Plate, 4, round: 26);
        Overlay.Icon(HudIcon.Bonk, middle + new Vector2(-96, 0), 54, HudPaint.Sun);
        Overlay.Word(
            view.ItemNameAlias.Text.Replace("toy_", ""),
            middle + new Vector2(-62, left.Charges > 0 ? -14 : 0),
            24,
            HudPaint.Paper,
            TextAlign.Left
        );
        // Ten at most, as more would leave the plate: the tenth is at -54 + 9 * 17 = 99, and the
        // plate ends at 130.
        for (var i = 0; i < Math.Min(10, left.Charges); i++)
            Overlay.Disc(middle + new Vector2(-54 + i * 17, 20), new Vector2(14), HudPaint.Mint, 3, HudPaint.Ink);
        // How to use it and to get rid of it, until that was read.
        var alpha = Math.Clamp((6 - heldFor) * 2, 0, 1);
        if (alpha <= 0)
            return;
        DrawKey(middle + new Vector2(-128, -70), "CLICK", "use", 80, alpha);
        DrawKey(middle + new Vector2(14, -70), "G", "drop", 40, alpha);
    }

    /// <summary>
    /// Seconds since the hand was last empty.
    /// </summary>
    float heldFor;

    void DrawKeys(float alpha)
    {
        var at = new Vector2(Overlay.Size.X / 2 - 330, Overlay.Size.Y - 44);
        foreach (
            var (key, what, width) in (ReadOnlySpan<(string, string, float)>)
                [("WASD", "run", 78), ("SPACE", "jump", 84), ("CLICK", "bonk", 80), ("SHIFT", "sprint", 80)]
        )
        {
            DrawKey(at, key, what, width, alpha);
            // The key's own width plus 90 for its word: after WASD, 78 wide, the next starts 168
            // further on.
            at.X += width + 90;
        }
    }

    /// <summary>
    /// The point given is the middle of the key's left edge, not its centre.
    /// </summary>
    void DrawKey(Vector2 at, string key, string what, float width, float alpha)
    {
        Overlay.Disc(
            at + new Vector2(width / 2, 0),
            new Vector2(width, 36),
            HudPaint.Paper.WithAlpha(alpha),
            3,
            HudPaint.Ink.WithAlpha(alpha),
            round: 11
        );
        // Text starts from its top, unlike Word, so it is raised by 0.6 of its size, the same
        // share that Word takes off.
        Overlay.Text(key, at + new Vector2(width / 2, -12), 20, HudPaint.Ink.WithAlpha(alpha), TextAlign.Center);
        Overlay.Word(what, at + new Vector2(width + 10, 0), 22, HudPaint.Paper, TextAlign.Left, alpha);
    }

    /// <summary>Where a point of the world shows, and how far along the view it is; below 0 it lies behind.</summary>
    Vector2 See(Vector3 point, out float distance)
    {
        var seen = camera.Project(point, Overlay.Size.X / Overlay.Size.Y);
        // The point comes back even when it lies behind, so a caller has to check the distance
        // before trusting it.
        distance = seen.Z;
        return new Vector2(seen.X, seen.Y) * Overlay.Size;
    }

    /// <summary>An arrow over the next gate, or at the edge of the picture on the side where it lies.</summary>
    void DrawWay()
    {
        // Each of these is needed below; lacking one, or once the player is out or through, there
        // is no arrow.
        if (
            Own is not { IsOut: false, HasPassed: false }
            || !TryGetOwnCharacter(out var character)
            || !World.TryGet(character, out LocalToWorld own)
            || !World.TryGet(character, out RaceCheckpointReachComponent reached)
            || !World.TrySingleton(out RaceCheckpointParent track)
        )
            return;
        var order = track.Data.EntityToIndex;
        if (order.Count == 0 || reached.Checkpoint >= track.CheckpointCount)
            return;
        foreach (var row in World.Query<RaceCheckpoint, LocalToWorld>())
        {
            // The remainder allows for laps: with 5 gates, 7 reached checkpoints lead to index 2.
            if (
                !order.TryGetValue(row.Get<RaceCheckpoint>().Name, out var index)
                || index != reached.Checkpoint % order.Count
            )
                continue;
            var gate = row.Get<LocalToWorld>().Position;
            var seen = See(gate + new Vector3(0, 2, 0), out var ahead);
            var size = Overlay.Size;
            // The margins decide between the two kinds of arrow: within them it hangs over the
            // gate, beyond them it moves to the edge.
            var isSeen = ahead > 0 && seen.X > 60 && seen.X < size.X - 90 && seen.Y > 100 && seen.Y < size.Y - 120;
            var bob = MathF.Sin(frames * 0.12f) * 6;
            if (isSeen)
            {
                Overlay.Icon(HudIcon.Arrow, seen + new Vector2(0, bob), 46, HudPaint.Mint);
                var metres = (int)Vector3.Distance(gate, own.Position);
                if (metres > 6)
                    Overlay.Word($"{metres} m", seen + new Vector2(0, bob - 34), 20, HudPaint.Paper);
                continue;
            }
            // For a gate behind the camera the projection is mirrored, so the direction is turned
            // round.
            var way = (seen - size / 2) * (ahead > 0 ? 1 : -1);
            // Too short to normalise, as when the gate is right behind; down is taken instead.
            if (way.LengthSquared() < 1)
                way = Vector2.UnitY;
            way = Vector2.Normalize(way);
            // How far one can go along way before meeting the nearer side of an inner frame. At
            // 1920 by 1080 and straight to the right it is the smaller of 850 and 41000, so 850.
            // The lower limit of 0.01 prevents a division by zero.
            var reach = Math.Min(
                (size.X / 2 - 110) / Math.Max(0.01f, MathF.Abs(way.X)),
                (size.Y / 2 - 130) / Math.Max(0.01f, MathF.Abs(way.Y))
            );
            // The icon points down when not turned, hence the quarter turn taken off: to the
            // right, Atan2 gives 0 and the arrow turns by -90 degrees.
            Overlay.Icon(
                HudIcon.Arrow,
                size / 2 + way * (reach + bob),
                62,
                HudPaint.Mint,
                MathF.Atan2(way.Y, way.X) - MathF.PI / 2
            );
        }
    }
}
