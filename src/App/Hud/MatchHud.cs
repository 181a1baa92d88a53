/*
 * Turns the state of the match into words, sounds and drawing, once per frame. Frame refreshes the
 * cached standings, then FollowState, FollowPlayers and FollowMultiplier compare the world with
 * what the fields remember and announce the changes. FollowState goes first, because the others
 * read the state it sets, and drawing comes last. DrawCurtain works from the client's flow state,
 * the time left and the opening timer, which Open advances. Open also writes to the world, by
 * setting AnimationFinished.
 */
using System.Numerics;
using Engine.Audio;
using Engine.Entities;
using Engine.Hosting;
using Engine.Rendering;
using Pexa.Client.Bootstrap;
using Pexa.Client.Flow;
using Pexa.Client.Network;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.GameFlow;
using Pexa.Common.GameRule.Components;
using Pexa.Common.GameRule.Race;
using Pexa.Common.Items;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Common.WinConditions;
using Pexa.Generated;

namespace Pexa.App.Hud;

/// <summary>What a player reads and hears of the match: time, place, points, who fell to whom, the way to the next gate, and who
/// goes on. It only looks at the world.</summary>
sealed partial class MatchHud(RenderScene picture, SoundMixer sound, ClientMatch match, Camera camera, Curtain curtain)
    : IFrameStep
{
    const float OpeningSeconds = 2.2f;

    /// <summary>Frames between two looks at the standings.</summary>
    const int LooksEvery = 6;

    readonly HudWords words = new();
    readonly Confetti confetti = new();
    readonly Dictionary<Entity, Color> colors = [];
    readonly HashSet<Entity> dead = [];
    /// <summary>
    /// Players already announced as through. Its size right after an Add is the place that player
    /// took, so FollowState empties it when the state is Ready or a lower value.
    /// </summary>
    readonly HashSet<Entity> through = [];
    List<Standing> standings = [];
    GameFlowState state;
    float stateAge,
        opening;
    int lastSecond = -1,
        frames,
        multiplierIndex;
    ScoreMultiplierByPlaytime multiplier;
    string timeText = "";

    /// <summary>The player is out for good and may leave for the next match.</summary>
    public bool IsOut => Own is { IsOut: true };

    /// <summary>Lets the curtain fall over the end of the match.</summary>
    public bool IsLeaving { get; set; }

    World World => match.World;
    Overlay Overlay => picture.Overlay;
    /// <summary>
    /// Find gives a default Standing when no entry is the player's own, and the Player.IsNull test
    /// turns that into null. Callers need a case for it, as before the first standings arrive.
    /// </summary>
    Standing? Own => standings.Find(player => player.IsOwn) is { Player.IsNull: false } own ? own : null;
    bool IsRace => World.HasSingleton<RaceCheckpointParent>();

    public void Frame(in FrameTime time)
    {
        var delta = time.UnscaledDelta;
        if (frames++ % LooksEvery == 0)
        {
            standings = match.Standings();
            // A colour is given once and kept, so it doesn't jump when the standings change order.
            // Heroes[0] is kept for the own player. The others take turns through the rest: with
            // five colours and four players stored, the next one gets 1 + 4 % 4 = 1.
            foreach (var player in standings)
                if (!colors.ContainsKey(player.Player))
                    colors[player.Player] = !player.IsOwn
                        ? HudPaint.Heroes[1 + colors.Count % (HudPaint.Heroes.Length - 1)]
                        : HudPaint.Heroes[0];
        }
        FollowState(delta);
        FollowPlayers();
        FollowMultiplier();
        Open(delta);
        confetti.Rain = 0;
        if (state is GameFlowState.Ready or GameFlowState.Play)
            DrawPlay(delta);
        // The board gives way at InterRoundScreen, the flow state in which RoundScene lines up the
        // heroes.
        if (state is GameFlowState.RoundIsOver && World.Singleton<ClientFlowState>().State != State.InterRoundScreen)
            DrawBoard();
        confetti.Draw(Overlay, delta);
        DrawCurtain(time.UnscaledElapsed);
        words.Draw(Overlay, delta);
    }

    void FollowState(float delta)
    {
        stateAge += delta;
        // Forgetting the last second makes the new state show its time at once, even if its first
        // second has the same number as the one before.
        if (match.State != state)
        {
            state = match.State;
            stateAge = 0;
            lastSecond = -1;
            timeText = "";
            if (state == GameFlowState.Play)
            {
                words.Say("GO!", HudPaint.Mint, seconds: 0.9f, size: 150, now: true);
                sound.Play("match/go");
            }
            if (state == GameFlowState.RoundIsOver)
                EndRound();
            if (state <= GameFlowState.Ready)
                through.Clear();
        }
        if (match.TimeLeft is not { } left)
            return;
        // Rounds up, so 89.4 seconds left read 1:30 and zero appears only when no time is left.
        // The comparison below lets each step of the clock set off its word and sound once, not in
        // every frame.
        var second = (int)MathF.Ceiling(left);
        if (second == lastSecond)
            return;
        lastSecond = second;
        timeText = $"{second / 60}:{second % 60:00}";
        if (state == GameFlowState.Ready && second is > 0 and <= 3 && curtain.IsMoving)
        {
            words.Say(
                second.ToString(),
                second == 1 ? HudPaint.Pink
                    : second == 2 ? HudPaint.Sun
                    : HudPaint.Sky,
                seconds: 1.1f,
                size: 170,
                now: true
            );
            sound.Play("match/countdown");
        }
        if (state == GameFlowState.Play && second is > 0 and <= 10)
            sound.Play("match/tick");
        if (state == GameFlowState.Play && second == 30)
            words.Say("30 SECONDS!", HudPaint.Sun, size: 60);
    }

    void EndRound()
    {
        // The cached list can be some frames old, and the verdict below needs the result of this
        // round.
        standings = match.Standings();
        var isLast = match.Flow?.LastStage == true;
        if (Own is { HasWon: true })
        {
            words.Say(isLast ? "YOU WIN!" : "YOU'RE THROUGH!", HudPaint.Sun, seconds: 2.2f, size: 96, now: true);
            sound.Play("match/win");
            confetti.Burst(Overlay.Size, 200);
        }
        else
        {
            // True for a player who was still in the match but did not win this round. Someone
            // with IsOut already set, or no own player, gets the neutral "ROUND OVER".
            var isOut = Own is { IsOut: false };
            words.Say(
                isOut ? "KNOCKED OUT!" : "ROUND OVER",
                isOut ? HudPaint.Red : HudPaint.Sky,
                seconds: 2.2f,
                size: 96,
                now: true
            );
            sound.Play(isOut ? "match/lose" : "match/time-is-up");
        }
    }

    /// <summary>Tells when points begin to count more.</summary>
    void FollowMultiplier()
    {
        if (state != GameFlowState.Play || !World.TrySingleton(out ScorePlaytimeMultipliers points))
        {
            multiplierIndex = 0;
            multiplier = default;
            return;
        }
        var before = multiplierIndex;
        multiplierIndex = points.Index;
        multiplier = points.Data.Multipliers[points.Index];
        // Only a falling index is news: 2 to 1 is announced, 0 to 2 is not. Since the index is set
        // to 0 outside of Play, the first one seen in a round stays silent.
        if (multiplierIndex >= before || !multiplier.EnablePopupNotification)
            return;
        words.Say(multiplier.NotificationText.Text, HudPaint.Sun, seconds: 1.6f, size: 84, now: true);
        sound.Play("match/checkpoint");
    }

    /// <summary>Falls and whose doing they were.</summary>
    void FollowPlayers()
    {
        foreach (var row in World.Query<IsDead, PlayerLink, HitmarkHolder>())
        {
            // The set turns a lasting condition into a single event. While DeathTime stays valid,
            // Add succeeds once; when it becomes invalid the entity is taken out, so that its next
            // fall is told again.
            if (!row.Get<IsDead>().DeathTime.IsValid)
                dead.Remove(row.Entity);
            else if (dead.Add(row.Entity))
                TellFall(row.Get<PlayerLink>().PlayerEntity, row.Get<HitmarkHolder>(), row.Get<IsDead>().DeathTime);
        }
        foreach (var player in standings)
        {
            // Add has to come last in this condition, because it changes the set: a player is
            // counted only once really through during Play. Players who pass between the same two
            // looks are counted in the order of the standings.
            if (state != GameFlowState.Play || !player.HasPassed || !through.Add(player.Player))
                continue;
            words.Tell(player.Name, ColorOf(player.Player), HudIcon.Flag, "", default);
            if (!player.IsOwn)
                continue;
            words.Say("QUALIFIED!", HudPaint.Sun, $"{HudPaint.Place(through.Count)} place", 2, 100);
            sound.Play("match/win");
            confetti.Burst(Overlay.Size);
        }
    }

    /// <summary>Tells everybody who fell and whose doing it was, and those two of them who play here more loudly.</summary>
    void TellFall(Entity victim, in HitmarkHolder hit, Engine.Netcode.NetworkTick death)
    {
        if (state != GameFlowState.Play)
            return;
        // Credits the fall to the player of the last hit only if that player exists, is not the
        // victim, the hit has a valid tick and IsSuicide says no. Without KillScoreSettings nobody
        // is credited, and the fall is told as the victim's own.
        var by =
            World.TrySingleton(out KillScoreSettings settings)
            && World.Exists(hit.Player)
            && hit.Player != victim
            && hit.HitTick.IsValid
            && !ScoreExtension.IsSuicide(
                settings,
                hit.HitTick,
                death,
                World.Singleton<Engine.Netcode.TickRate>().SimulationTickRate
            )
                ? hit.Player
                : Entity.Null;
        if (by.IsNull)
            words.Tell(NameOf(victim), ColorOf(victim), HudIcon.Skull, "", default);
        else
            words.Tell(NameOf(by), ColorOf(by), HudIcon.Bonk, NameOf(victim), ColorOf(victim));
        if (Own is not { } own)
            return;
        if (by == own.Player)
            words.Say("BONK!", HudPaint.Pink, NameOf(victim), 1.1f, 64);
        if (victim != own.Player)
            return;
        if (by.IsNull)
            words.Say("WHOOPS!", HudPaint.Sky, seconds: 1, size: 72, now: true);
        else
            words.Say("BONKED!", HudPaint.Red, $"by {NameOf(by)}", 1.3f, 72, now: true);
    }

    string NameOf(Entity player) =>
        World.IsEnabled<Engine.Netcode.OwnedLocally>(player) ? "You"
        : World.TryGet(player, out Name name) ? name.Value.Text
        : "somebody";

    static string NameOf(in Standing player) => !player.IsOwn ? player.Name : "You";

    static string Winner(in Standing player) => !player.IsOwn ? $"{player.Name} wins!" : "You win!";

    Color ColorOf(Entity player) => colors.GetValueOrDefault(player, HudPaint.Paper);

    bool TryGetOwnCharacter(out Entity character)
    {
        // May be set to an entity that no longer exists, so callers must go by the returned value.
        character =
            Own is { } own && World.TryGet(own.Player, out CharacterLink link) ? link.CharacterEntity : Entity.Null;
        return World.Exists(character);
    }

    /// <summary>The battle begins once the title was read.</summary>
    void Open(float delta)
    {
        // Counts only while PrepareBattleData exists. At 60 frames a second the flag turns true
        // after about 132 frames.
        foreach (var row in World.Query<PrepareBattleData>())
        {
            opening += delta;
            row.Get<PrepareBattleData>().AnimationFinished = opening > OpeningSeconds;
        }
    }

    /// <summary>It falls over the end of a round, so that the next can be made behind it.</summary>
    void DrawCurtain(double now)
    {
        var flow = World.TrySingleton(out ClientFlowState client) ? client.State : State.Connect;
        // Between rounds the curtain waits until the time left is no more than Curtain.Falls. If
        // the time is unknown, the comparison with null is false and its negation true, so it
        // closes at once. After the last stage only IsLeaving closes it this way.
        var isLeaving =
            IsLeaving
            || flow == State.InterRoundScreen
                && match.Flow is { LastStage: false }
                && !(match.TimeLeft > Curtain.Falls);
        var failure = match.Failure;
        curtain.IsClosed =
            isLeaving
            || failure != null
            || flow < State.PreparingForBattle
            || opening < OpeningSeconds && flow == State.PreparingForBattle;
        // Without this reset the next round would start with the timer already past
        // OpeningSeconds, and its title would not be held.
        if (flow is State.Game && opening > 0)
            opening = 0;
        // The texts change only while the curtain is closed, so they stay as they are while it
        // opens. A failure replaces them afterwards, even when leaving.
        if (curtain.IsClosed)
            (curtain.Title, curtain.Rule, curtain.Players) = isLeaving
                ? ("", "", 0)
                : (Title(), Rule(), standings.Count(player => !player.IsOut));
        if (failure != null)
        {
            curtain.Title = "Oh no!";
            curtain.Rule = $"This match can't go on: {failure}. Press Enter for the next.";
            curtain.Players = 0;
        }
        curtain.Draw(now);
    }

    string Title() =>
        World.TrySingleton(out CurrentLevelState level) ? level.LevelName.Value.Text.Replace('-', ' ') : "Pexa";

    string Rule()
    {
        if (match.Flow is not { } flow || !World.HasSingleton<WinConditionsData>())
            return "Get ready...";
        var pass = flow.RoundCtx.TeamsToPass;
        // A race is tested first, so a score goal is named only outside of one. With 8 teams to
        // pass, a race reads "Race! The first 8 go on."
        return IsRace
            ? pass == 1
                ? "Be first at the finish!"
                : $"Race! The first {pass} go on."
            : World.TrySingleton(out WinScoreInfo goal) && goal.Score > 0
                ? $"First to {goal.Score} points!"
                : $"Most points! The best {pass} go on.";
    }
}
