/*
 * Checks the rules by which toys choose, spend and hand themselves out, mostly by calling the
 * game's functions on values built in the test itself. Two tests need more. The dispenser test
 * goes through Draw, which keeps one manager and one ring of recent items through a whole series
 * of draws, and the test of mistakes spoils a copy of the content folder and reads it again. The
 * world is used by Draw alone. xUnit makes a new instance for each case, so no case sees entities
 * of another.
 */
using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.ImpactEffects;
using Pexa.Common.Items;
using Pexa.Common.Items.Authoring;
using Pexa.Common.Ranged;
using Pexa.Common.Triggers;
using Pexa.Common.Triggers.Systems;
using Pexa.Presets;

namespace Pexa.Tests;

public sealed class ToyTests : IDisposable
{
    readonly World _world = new("Toys");

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(0.7f, 1)]
    [InlineData(0.5f, 1)]
    [InlineData(0.3f, 2)]
    [InlineData(0, 2)]
    public void A_hit_takes_the_first_grade_that_starts_no_farther_away(float fraction, int attack)
    {
        // Grades are searched in the order given, so they must run from the highest Fraction down
        // to the lowest.
        RangedWeaponHitReactionGrade[] grades =
        [
            new() { Fraction = 0.5f, AttackType = 1 },
            new() { Fraction = 0, AttackType = 2 },
        ];
        // 0.7 and 0.5 reach the first grade, as the limit itself counts. 0.3 falls short of 0.5
        // and goes on to the grade at 0.
        Assert.Equal(attack, RangedWeaponsExtensions.GradeAt(grades, fraction).AttackType.EnumValue);
        // In reverse order the grade at 0 takes every fraction of the cases, even 0.7: the first
        // match wins and not the closest.
        Assert.Equal(2, RangedWeaponsExtensions.GradeAt([grades[1], grades[0]], fraction).AttackType.EnumValue);
        // If no grade starts at or below the fraction, the result is an empty grade with attack 0
        // and no exception.
        Assert.Equal(0, RangedWeaponsExtensions.GradeAt([grades[0]], 0.4f).AttackType.EnumValue);
    }

    [Theory]
    [InlineData(ItemConsumableMode.HasCharges, 0, 100)]
    [InlineData(ItemConsumableMode.HasTimer, 1, 93)]
    [InlineData(ItemConsumableMode.HasCharges | ItemConsumableMode.HasTimer, 0, 93)]
    [InlineData(ItemConsumableMode.ExpireSuccessHit, 1, 100)]
    public void A_shot_costs_charges_and_time_but_never_more_than_there_is(
        ItemConsumableMode mode,
        int charges,
        int ticks
    )
    {
        // One charge is left but three are asked for, so the count must stop at 0 and not go to
        // -2.
        var left = new ItemConsumableData { Charges = 1, TimerTicks = 100 };
        // At 30 ticks a second, 0.25 seconds are 7.5 ticks. The timer goes from 100 to 93, so 7
        // whole ticks are paid. Only what the mode names is touched: with ExpireSuccessHit alone
        // both values stay.
        RangedWeaponsExtensions.ExpireConsumables(
            new ItemConsumables
            {
                Mode = mode,
                UsingExpireCharges = 3,
                UsingExpireTimer = 0.25f,
            },
            ref left,
            30
        );
        Assert.Equal((charges, ticks), (left.Charges, left.TimerTicks));
    }

    [Fact]
    public void Dispensers_hand_out_items_in_turn_or_favour_what_has_not_come_lately()
    {
        Assert.Equal([1, 2, 3, 1, 2], Draw(randomize: false, ring: 0, 5, 1, 1, 1));
        // Of two items the last one never comes again at once.
        var pair = Draw(randomize: true, ring: 2, 20, 1, 1);
        // Starts at 1 because each draw is compared with the one before it.
        for (var i = 1; i < pair.Length; i++)
            Assert.NotEqual(pair[i - 1], pair[i]);
        // Without weights the first that may come does.
        Assert.Equal([1, 2, 1], Draw(randomize: true, ring: 1, 3, 0, 0));

        // What lies in the ring twice weighs next to nothing: over many draws all three come about as often.
        var many = Draw(randomize: true, ring: 4, 3000, 1, 1, 1);
        // 3000 draws among three items make about 1000 each. An item that never came would form no
        // group, but the other two would then share all 3000 and one would pass 1200.
        foreach (var group in many.GroupBy(item => item))
            Assert.InRange(group.Count(), 800, 1200);
    }

    /// <summary>
    /// Draws a number of times from one dispenser and returns the item numbers in order. Items are
    /// numbered from 1 by the place of their weight, so weights 1, 1, 1 stand for items 1, 2 and 3.
    /// </summary>
    int[] Draw(bool randomize, int ring, int count, params float[] weights)
    {
        // A new entity for each call keeps the recent items of one series out of the next.
        var buffer = _world.AddBuffer<LastItemBuffer>(_world.Create());
        // The ring has its full length from the start, and None in each place means that no item
        // counts as recent yet.
        for (var i = 0; i < ring; i++)
            buffer.Add(new LastItemBuffer { ItemIndex = ItemDispenserQueueManager.None });
        // Stays outside the lambda and goes in by reference, so what one draw changes in it is
        // there for the next. Made inside, it would begin anew at each draw.
        var manager = new ItemDispenserQueueManager
        {
            BufferIndex = ItemDispenserQueueManager.None,
            ItemDispenserQueueManagerPreset = new ItemDispenserQueueManagerData
            {
                Randomize = randomize,
                BufferLength = ring,
                ChanceScalesBySpawnedCount = [1, 0.5f, 0.01f],
                Chances = [.. weights.Index().Select(weight => new ChanceEntry(weight.Index + 1, weight.Item))],
            },
        };
        // The spread runs the draws at once and in order, which matters since each depends on the
        // ones before.
        return
        [
            .. Enumerable
                .Range(1, count)
                .Select(tick =>
                {
                    // The seed comes from the number of the draw, so each run of the test gives
                    // the same items. Counting from 1 keeps the seed off zero, where a plain
                    // xorshift would stay.
                    var handler = new GetItemHandler(new XorShift((uint)tick * 4096), new float[weights.Length]);
                    handler.Next(ref manager, buffer);
                    return handler.ResultType.EnumValue;
                }),
        ];
    }

    [Theory]
    [InlineData(PositionRule.CollisionPointOnDominantAxisLine, 0, -3, 0, 0, -1, 0)]
    [InlineData(PositionRule.CollisionPointOnPlaneWithNormalAxisUp, 1, 0, 2, 0, 1, 0)]
    [InlineData(PositionRule.CollisionPointOnPlaneWithNormalAxisForward, 1, -3, 0, 0, 0, 1)]
    [InlineData(PositionRule.CollisionPointOnPlaneWithNormalAxisRight, 0, -3, 2, 1, 0, 0)]
    public void A_hazard_pushes_from_the_line_or_plane_that_it_names(
        PositionRule rule,
        float x,
        float y,
        float z,
        float nx,
        float ny,
        float nz
    )
    {
        // A target away from the origin shows that the projection is relative to it; the offset is
        // taken off again below.
        var offset = new Vector3(5, 5, 5);
        var point = HazardContact.ProjectOnTarget(
            offset + new Vector3(1, -3, 2),
            LocalTransform.At(offset),
            rule,
            out var normal
        );
        // The hit lies at (1, -3, 2) from the target. The line rule keeps only the longest part,
        // -3 on y, and its sign turns the normal down. A plane rule instead drops the part along
        // its normal: up gives (1, 0, 2).
        Assert.Equal(new Vector3(x, y, z), point - offset);
        Assert.Equal(new Vector3(nx, ny, nz), normal);
    }

    [Theory]
    [InlineData(0, 600)]
    [InlineData(30, 30)]
    [InlineData(900, 600)]
    public void An_effect_lives_as_long_as_it_asks_for_up_to_the_most(int duration, int ticks)
    {
        // 10 seconds at 60 ticks are the most, 600 ticks. A duration of 0 asks for no limit of its
        // own and gets 600 too, as does 900.
        var effect = new ImpactEffect
        {
            Duration = duration,
            Request = new() { Start = new NetworkTick(100) },
        };
        // The effect still lives one tick before its end and is gone on the end tick: with 30
        // ticks from tick 100 it lives at 129 and is expired at 130.
        Assert.False(effect.IsExpired(new NetworkTick((uint)(99 + ticks)), 10, 1 / 60f));
        Assert.True(effect.IsExpired(new NetworkTick((uint)(100 + ticks)), 10, 1 / 60f));
    }

    [Theory]
    [InlineData("\"Data\": { \"DropEffect\": \"Pufff\" }", "there is no effect 'Pufff'. Did you mean 'Puff'?")]
    [InlineData("\"Data\": { \"HitType\": \"Mele\" }", "HitType has no 'Mele'. Did you mean 'Melee'?")]
    [InlineData("\"Sgots\": {}", "ItemRecipe has no 'Sgots'. Did you mean 'Shots'?")]
    [InlineData("\"Attacks\": [\"swing\"]", "there are no attacks 'swing'. Did you mean 'swings'?")]
    [InlineData("\"Number\": 1", "ItemType 1 is already 'Mallet'. The next free number is")]
    public void A_mistake_in_a_new_toy_is_told_with_its_line(string field, string message)
    {
        // The faulty toy goes into a copy, so the real content stays as it is for other tests.
        using var copy = new ContentCopy(
            "items",
            "effects",
            "combat/attacks",
            "enums.json",
            "collectables.json",
            "constants.json",
            "floating.json"
        );
        // The number is left out when the field brings one itself. The field stands on the second
        // line, where the last check looks for the mistake.
        copy.Write(
            "items/Zeppelin.json",
            $$"""
            { {{(field.Contains("Number") ? "" : "\"Number\": 90,")}}
              {{field}} }
            """
        );
        // Any of the three reads may be the one that throws. The enum names come first because the
        // other two need them.
        var error = Assert.Throws<ContentException>(() =>
        {
            var names = EnumNamesBlob.Read(copy.Folder);
            _ = new ItemContent(copy.Folder, names, new TemplateLibrary());
            _ = ItemAttacks.Read(copy.Folder, names);
        });
        Assert.Contains(message, error.Message);
        Assert.Matches(@"Zeppelin\.json\(2,\d+\)", error.Message);
    }
}
