/*
 * Checks the rules of combat one at a time: when intervals fire, who wins a clash, where a hit
 * pushes, which target is chosen and how attack data are looked up, converted to ticks and read
 * from content. Nearly all of it calls plain functions on values built in the test. The last test
 * instead puts a faulty attack into a copy of the game's content and reads the error. No state is
 * shared between the tests, but a target view remembers what it has scored, so the order of calls
 * on one view matters.
 */
using System.Numerics;
using Engine.Character;
using Engine.Content;
using Engine.Maths;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.Combat;
using Pexa.Common.Combat.Authoring;
using Pexa.Common.Combat.FrameData;
using Pexa.Common.Combat.FrameData.IntervalProcessors;
using Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;
using Pexa.Common.Combat.FrameData.Intervals;
using Pexa.Common.Gameplay.Character.TargetSelection;
using Pexa.Generated;

namespace Pexa.Tests;

public class CombatRuleTests
{
    /// <summary>
    /// The end tick is not part of the interval: 2 to 6 updates at 2, 3, 4 and 5 and gets only End
    /// at 6. An interval of no length still gets Begin and End, both in the same tick, and no
    /// Update.
    /// </summary>
    [Theory]
    [InlineData(2, 6, "2:Begin, Update 3:Update 4:Update 5:Update 6:End")]
    [InlineData(0, 0, "0:Begin, End")]
    [InlineData(1, 2, "1:Begin, Update 2:End")]
    public void An_interval_begins_lasts_and_ends_at_its_ticks(uint begin, uint end, string calls)
    {
        var start = new NetworkTick(100);
        var seen = Enumerable
            .Range(0, 10)
            .Select(at => (at, calls: IntervalsExecutor.CallsAt(start.Add(at), start, new FrameInterval(begin, end))));
        // Silent ticks are left out of the text, so comparing the whole string also proves that
        // nothing is called before the beginning or after the end.
        Assert.Equal(calls, string.Join(' ', seen.Where(one => one.calls != 0).Select(one => $"{one.at}:{one.calls}")));
    }

    /// <summary>
    /// Equal priorities don't have one fixed outcome: at 3 both attacks land, at 2 they tie. With
    /// different ones the higher wins.
    /// </summary>
    [Theory]
    [InlineData(3, 3, AttackIntervalProcessor.ClashOutcome.BothLand)]
    [InlineData(5, 2, AttackIntervalProcessor.ClashOutcome.Wins)]
    [InlineData(2, 5, AttackIntervalProcessor.ClashOutcome.Loses)]
    [InlineData(2, 2, AttackIntervalProcessor.ClashOutcome.Ties)]
    public void Priorities_settle_a_clash(int mine, int theirs, AttackIntervalProcessor.ClashOutcome outcome) =>
        Assert.Equal(outcome, AttackIntervalProcessor.Outcome(mine, theirs));

    /// <summary>
    /// The angle to the victim is limited to the permitted turn on either side: -50 with 30 allowed
    /// becomes -30, while 20 stays as it is.
    /// </summary>
    [Theory]
    [InlineData(20, 30, 20)]
    [InlineData(-50, 30, -30)]
    [InlineData(50, 30, 30)]
    [InlineData(170, 180, 170)]
    public void A_hit_pushes_towards_the_victim_as_far_as_it_may_turn(float victimAt, float mayTurn, float pushed)
    {
        var attacker = new LocalTransform(new Vector3(3, 1, -2), Rotations.AboutUp(40));
        // The attacker stands off the origin and is turned by 40 degrees, so mixing up world and
        // local directions would show. The victim is 0.7 m higher, yet the expected direction is
        // level and of length 1.
        var victim = attacker.Position + Rotations.AboutUp(40 + victimAt).Forward() * 1.5f + new Vector3(0, 0.7f, 0);
        var direction = AttackIntervalProcessor.GetHitDirection(attacker, victim, new Vector3(0, 5, 2), mayTurn);
        Assert.Equal(0, Vector3.Distance(Rotations.AboutUp(40 + pushed).Forward(), direction), 1e-3);
    }

    [Fact]
    public void The_nearer_target_wins_unless_the_player_runs_at_the_other()
    {
        // The input angle weighs twice as much as the distance, which lets a target 6 m away in
        // the running direction beat one at 3 m to the side of it.
        var preset = new TargetSelectionPresetSingleton.Preset
        {
            TargetSelectionMaxRange = 10,
            DistanceWeight = 1,
            InputAngleWeight = 2,
            AltitudeLimit = 5,
        };
        var near = new Vector3(0, 0, 3);
        var far = new Vector3(6, 0, 0);
        Assert.True(Score(near, run: false) > Score(far, run: false));
        Assert.True(Score(near, run: true) < Score(far, run: true));

        float Score(Vector3 target, bool run)
        {
            // The run direction points at the far target in both cases; only the Run flag decides
            // whether it counts.
            var input = new GeneralInputComponent { Run = run, ProcessedRunDirection = Rotations.AboutUp(90) };
            // A new view for every score, since a view that is used again may carry over what it
            // found before.
            return new TargetView(LocalTransform.Identity, input, new CharacterControl(), false, preset).Score(target);
        }
    }

    [Fact]
    public void Only_targets_ahead_count_until_one_was_found_there()
    {
        var preset = new TargetSelectionPresetSingleton.Preset
        {
            TargetSelectionMaxRange = 10,
            DistanceWeight = 1,
            AltitudeLimit = 5,
            UseSectorForAiming = true,
            SectorHalfDot = 0.5f,
        };
        var view = new TargetView(
            LocalTransform.Identity,
            new GeneralInputComponent(),
            new CharacterControl(),
            false,
            preset
        );
        // These three calls depend on their order: the target behind scores 0 until the one ahead
        // has been found, and then the same point scores on the same view.
        Assert.Equal(0, view.Score(new Vector3(0, 0, -2)));
        Assert.NotEqual(0, view.Score(new Vector3(0, 0, 2)));
        Assert.NotEqual(0, view.Score(new Vector3(0, 0, -2)));
        // The range includes its limit of 10. A position that is not a number must be out of
        // range, whichever way the comparison is written.
        Assert.True(view.IsInRange(new Vector3(0, 0, 10), 0));
        Assert.False(view.IsInRange(new Vector3(0, 0, float.NaN), 0));
    }

    [Fact]
    public void A_trick_falls_back_to_the_default_series_and_the_clips_of_bare_hands()
    {
        var first = new FrameDataBlob();
        var second = new FrameDataBlob();
        // Each key leads to the index of a series and the first clip of its animations. The entry
        // with 0 as its second number is the default for the same first number.
        var table = new TrickSeriesTableSingletonStorage
        {
            TrickSeriesSettingsBlob = new TrickSeriesTableSingletonStorageBlob(
                new() { [new(1, 0)] = new(0, 5), [new(1, 7)] = new(1, 9) },
                [
                    [first],
                    [second, first],
                ]
            ),
        };
        Assert.Same(second, table.GetAttackPreset(1, 7)[0]);
        Assert.Same(first, table.GetAttackPreset(1, 3)[0]);
        // The exact entry gives 9 + 2 = 11. The key (1, 3) has no entry and gets the default's 5
        // with nothing added, and (4, 3) has no default either and gets 0.
        Assert.Equal(11, table.GetAnimationIndex(new(1, 7), 2));
        Assert.Equal(5, table.GetAnimationIndex(new(1, 3), 2));
        Assert.Equal(0, table.GetAnimationIndex(new(4, 3), 2));
        Assert.Equal(9064, new TrickSeriesPairKey(3, 2).GetHashCode());
    }

    [Fact]
    public void Clip_frames_become_ticks()
    {
        // 10 frames at 60 per second are 1/6 s or 5 ticks of 1/30 s, and the factor 2 makes them
        // 10 again. That the numbers come out as they went in is due to these values.
        var interval = new FrameInterval(10, 20).Convert(60, 1f / 30, 2);
        Assert.Equal((10u, 20u), (interval.Begin, interval.End));
        Assert.Equal((true, false), (interval.ContainInside(10), interval.ContainInside(20)));
        // The tuple is evaluated from left to right, and Clamp changes the interval itself, so End
        // is already 15 when it is read. Duration counts both ends: 15 - 10 + 1 = 6.
        Assert.Equal((10u, 15u, 6u), (interval.Clamp(15).Begin, interval.End, interval.Duration));
        var clip = new ClipTicks(
            new FrameDataBlob
            {
                ClipLength = 1,
                ClipSpeed = 2,
                ClipFrameRate = 24,
            },
            1 / 60f
        );
        // One second at double speed lasts 30 ticks, and the length given is one less. Frame 5 of
        // 24 falls at 5 / 24 * 30 = 6.25, which becomes tick 6.
        Assert.Equal((29, 6), (clip.Length, clip.At(5)));
        // A clip of 0.01 s is shorter than one tick of 1/60 s, so even a frame far past its end
        // must give tick 0.
        Assert.Equal(0, new ClipTicks(new FrameDataBlob { ClipLength = 0.01f, ClipFrameRate = 30 }, 1 / 60f).At(5));
    }

    [Theory]
    [InlineData("\"HitstopForSelf\": \"Ligth\"", "there is no hit stop 'Ligth'. Did you mean 'Light'?")]
    [InlineData("\"VisualImpactForEnemyPresetHash\": \"Punsch\"", "there is no effect 'Punsch'. Did you mean 'Punch'?")]
    [InlineData("\"AttackType\": \"Puch\"", "AttackType has no 'Puch'. Did you mean 'Punch'?")]
    [InlineData("\"AtackType\": \"Punch\"", "AttackIntervalBlob has no 'AtackType'. Did you mean 'AttackType'?")]
    [InlineData("\"Interval\": [2, 99]", "but the clip has 15 frames")]
    public void A_mistake_in_an_attack_is_told_with_its_line(string field, string message)
    {
        using var copy = new ContentCopy("combat", "items", "effects", "enums.json");
        // The faulty field lands on the third line of the file. In the row with the interval, 0.5
        // s of clip give the 15 frames named in the message, and 99 lies beyond them.
        copy.Write(
            "combat/attacks/new.json",
            $$"""
            { "Trick": "Zipline",
              "Steps": [{ "ClipLength": 0.5, "AttackIntervals": [{
                {{field}} }] }] }
            """
        );
        var error = Assert.Throws<ContentException>(() =>
            new CombatContent(copy.Folder, EnumNamesBlob.Read(copy.Folder))
        );
        Assert.Contains(message, error.Message);
        Assert.Matches(@"new\.json\([23],\d+\)", error.Message);
    }
}
