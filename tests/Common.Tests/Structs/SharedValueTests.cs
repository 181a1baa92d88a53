/*
 * Checks the small value types and helpers that the game shares, from name hashes and designer
 * enums to ticks and random draws. The tests build their own values and pass nothing on, so they
 * can run in any order. Many rows sit right on a rounding or range border, where a changed cast or
 * an end that opens or closes shows at once. The test of authored files also needs the real
 * content folder.
 */
using Engine.Content;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Kestro.QuibGF.State.Utils;
using Pexa.Common;
using Pexa.Common.Enums;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Common.Palette;
using Pexa.Common.Structs;
using Pexa.Generated;
using Pexa.Utils.Extensions;
using Pexa.Utils.Random;

namespace Pexa.Tests;

public class SharedValueTests
{
    /// <summary>
    /// The characters @ and [ stand just outside A to Z, ` and { just outside a to z, so a case
    /// fold that reaches one character too far changes that row's hash. Null is accepted and gives
    /// 0.
    /// </summary>
    [Theory]
    [InlineData("", 0xF3EECB3B)]
    [InlineData("A", 0x8222AAC1)]
    [InlineData("aB", 0xE7EC0FB3)]
    [InlineData("abc", 0xF61E038B)]
    [InlineData("abcde", 0xF202E2F4)]
    [InlineData("Hello World", 0xF1A3C569)]
    [InlineData("@[Z`{", 0xDCD80C89)]
    [InlineData("Ä", 0x70255173)]
    [InlineData(null, 0)]
    public void A_name_has_one_hash_whatever_the_case_of_its_letters(string? name, uint hash) =>
        Assert.Equal(hash, SimStateStringUtils.ComputeHash(name));

    [Fact]
    public void Names_hashed_together_start_on_fresh_blocks()
    {
        // Equals the hash of "abc" above, so the null adds nothing. The next list does not give
        // the hash of "abcde", 0xF202E2F4, so a list can't be replaced by its joined text.
        Assert.Equal(0xF61E038B, SimStateStringUtils.ComputeHash(["ab", null, "c"]));
        Assert.Equal(0x2FA414F9u, SimStateStringUtils.ComputeHash(["abc", "de"]));
    }

    [Fact]
    public void A_designer_enum_is_its_number_and_its_type()
    {
        Assert.Equal(ItemType.None, (ItemType)0);
        Assert.False(((ItemType)3).Equals((object)(AttackType)3));
        Assert.True((AttackPriority)(-3) < 5);
        Assert.Equal("AttackType_-1", ((AttackType)(-1)).ToString());
        Assert.Equal((HitType)4, (HitType)6 & 12);
        Assert.Equal(
            0b1010,
            Pexa.Common.Enums.EnumUtility.GetFlag(PexaHumanBodyBones.LeftUpperLeg, PexaHumanBodyBones.LeftLowerLeg)
        );
    }

    [Fact]
    public void Authored_files_name_the_values_of_designer_enums()
    {
        var names = EnumNamesBlob.Read(ContentFolder.Find());
        var json = new AuthoredJson(new DesignerEnumConverter(names));
        Assert.Equal((HitType)65, json.Parse<HitType>("'Melee | Fire'", "hit.json"));
        Assert.Equal(
            "Mallet",
            new EnumNames { Blob = names }
                .GetName<ItemType>((int)json.Parse<ItemType>("'Mallet'", "item.json"))
                .Text
        );
        Assert.Equal(
            "unknown_-7",
            new EnumNames { Blob = names }
                .GetName<ItemType>(-7)
                .Text
        );
        var error = Assert.Throws<ContentException>(() => json.Parse<ItemType[]>("[\n'Malet']", "items.json"));
        Assert.Contains("items.json(2,", error.Message);
        Assert.Contains("'Mallet'", error.Message);
    }

    /// <summary>
    /// The measurement stands left of the comparison. For flags a threshold of 0.5 counts as false
    /// and 0.6 as true, and an order is not numeric: 1, LessOrEqual and true expects false. For
    /// whole numbers the threshold rounds half to even, so 2.5 matches 2 and 3.5 matches 4. The
    /// tolerance for floats lets 0.50000006 equal 0.5 but keeps 1.0000001 apart from 1.
    /// </summary>
    [Theory]
    [InlineData(0.5f, CompareType.Equal, false, true)]
    [InlineData(0.6f, CompareType.Equal, false, false)]
    [InlineData(0, CompareType.Greater, true, true)]
    [InlineData(1, CompareType.LessOrEqual, true, false)]
    [InlineData(2.5f, CompareType.Equal, 2, true)]
    [InlineData(3.5f, CompareType.Equal, 4, true)]
    [InlineData(-2.5f, CompareType.GreaterOrEqual, -2, true)]
    [InlineData(0.5f, CompareType.Equal, 0.50000006f, true)]
    [InlineData(1, CompareType.Equal, 1.0000001f, false)]
    [InlineData(1, CompareType.NotEqual, float.NaN, true)]
    [InlineData(1, CompareType.Greater, float.NaN, false)]
    public void A_condition_holds_a_measurement_against_its_threshold(
        float threshold,
        CompareType type,
        object measured,
        bool holds
    )
    {
        var condition = new ConditionValue(threshold, type);
        // The boxed type of the row's value picks the overload. A double literal would fail in the
        // last arm, since unboxing needs the exact type.
        Assert.Equal(
            holds,
            measured switch
            {
                bool flag => condition.Compare(flag),
                int number => condition.Compare(number),
                _ => condition.Compare((float)measured),
            }
        );
    }

    [Fact]
    public void A_condition_tests_squares_tags_and_keeps_a_preset()
    {
        var nearer = new ConditionValue(3, CompareType.Less);
        Assert.True(nearer.CompareSq(8.99f));
        Assert.False(nearer.CompareSq(9f));
        // Only the low eight bits count: 261 & 255 is 5, or 0b101. Equal asks whether the mask
        // holds all of them; 0b011 lacks bit 2, so NotEqual holds below.
        Assert.True(new ConditionValue(261, CompareType.Equal).CompareBitMask(0b111));
        Assert.True(new ConditionValue(5, CompareType.NotEqual).CompareBitMask(0b011));
        Assert.Throws<ArgumentOutOfRangeException>(() => nearer.CompareBitMask(1));
        Assert.Throws<ArgumentOutOfRangeException>(() => new ConditionValue(1, (CompareType)6).Compare(1));
        Assert.False(nearer.TryGetValue<int>([7], out _));
        Assert.True(new ConditionValue(0, CompareType.Equal, 0).TryGetValue<int>([7], out var preset));
        Assert.Equal(7, preset);
    }

    [Fact]
    public void Intervals_hold_and_clamp()
    {
        Interval unit = (0f, 1f);
        Assert.True(unit.SoftContains(1) && !unit.StrictContains(1) && !unit.ConfContains(0, true, false));
        Assert.Equal((1f, 2f), (unit.Clamp(2), unit.Lerp(2)));
        // Reversed ends are refused here, while IntervalInt below takes 10 and 0 and still clamps
        // between 0 and 10, rounding halves to even.
        Assert.Throws<ArgumentException>(() => new Interval(2f, 1f));
        var whole = new IntervalInt(10, 0);
        Assert.Equal((2, 4, 10), (whole.Clamp(2.5f), whole.Clamp(3.5), whole.Clamp(11)));
    }

    [Fact]
    public void A_slot_collides_while_it_is_enabled_and_only_32_can_be_switched()
    {
        var slots = LocoViewSlotState.AllOn(5);
        // Clears bit 3 of EnableState, 0b11111 to 0b10111, and leaves CollisionState whole; both
        // getters then answer false.
        slots.SetCollisionState(3, false);
        // Must change nothing. C# takes shift counts modulo 32, so an unguarded 1 << 32 would hit
        // slot 0.
        slots.SetEnableState(32, false);
        Assert.Equal((0b10111, 0b11111), (slots.EnableState, slots.CollisionState));
        Assert.False(slots.GetEnableState(3) || slots.GetCollisionState(3));
        Assert.False(LocoViewSlotState.AllOn(40).GetEnableState(32));
    }

    [Fact]
    public void A_press_is_seen_once_and_a_hold_as_long_as_it_lasts()
    {
        var idle = new Input { TauntSlot = -1 };
        var jump = new Input { TauntSlot = 2 };
        var slide = new Input();
        jump.SetButton(Buttons.Jump | Buttons.Tap, true);
        jump.SetButton(Buttons.Tap, false);
        slide.SetButton(Buttons.Slide, true);
        Assert.True(new CurrentInput { Value = jump, PervInput = idle }.Pressed(Buttons.Jump));
        Assert.False(new CurrentInput { Value = jump, PervInput = jump }.Pressed(Buttons.Jump));
        // Two buttons are judged as one mask: Jump is new, but Slide was held before and is up
        // now, so the pair is no press.
        Assert.False(new CurrentInput { Value = jump, PervInput = slide }.Pressed(Buttons.Jump | Buttons.Slide));
        Assert.True(new CurrentInput { Value = idle, PervInput = jump }.Released(Buttons.Jump));
        Assert.True(new CurrentInput { Value = jump, PervInput = idle }.TauntSlotSelected());
        Assert.False(new CurrentInput { Value = jump, PervInput = jump }.TauntSlotSelected());
    }

    [Fact]
    public void Ticks_follow_from_seconds_by_rate_or_by_step()
    {
        var time = new WorldTime(0, 1f / 60);
        var tick = new NetworkTick(100);
        Assert.Equal(106u, tick.FromTickWithOffsetSeconds(time, 0.11f).Index);
        // 1f / 60 is stored slightly too large, so 0.25 divided by it falls just short of 15 and
        // is cut to 14. TicksByRate below multiplies by 60 and gets 15.
        Assert.Equal(114u, tick.FromTickWithOffsetMilliseconds(time, 250).Index);
        Assert.Equal((10, 1f), tick.TicksAndTimeSince(new NetworkTick(110), 0.1f));
        // Plain arithmetic would give -0.1 seconds here; -1 in both places marks an earlier or
        // invalid tick.
        Assert.Equal((-1, -1f), tick.TicksAndTimeSince(new NetworkTick(99), 0.1f));
        Assert.Equal((-1, -1f), NetworkTick.Invalid.TicksAndTimeSince(tick, 0.1f));
        Assert.Equal(15, TimeExtensions.TicksByRate(0.25f, 60));
    }

    /// <summary>
    /// C# leaves the cast of NaN or an out-of-range float to int unspecified, so the result is
    /// fixed at int.MinValue. 2147483520 is the largest float below 2^31 and must still convert
    /// exactly.
    /// </summary>
    [Theory]
    [InlineData(-2.9f, -2)]
    [InlineData(float.NaN, int.MinValue)]
    [InlineData(float.PositiveInfinity, int.MinValue)]
    [InlineData(2147483648f, int.MinValue)]
    [InlineData(2147483520f, 2147483520)]
    public void A_float_is_cut_alike_everywhere(float value, int whole) => Assert.Equal(whole, value.TruncToInt());

    [Fact]
    public void Random_draws_use_the_state_before_the_step()
    {
        var random = new XorShift(1);
        Assert.Equal(270369u, random.State);
        // The constructor has already stepped the seed 1 to 270369. The draw takes the upper 23
        // bits of that state, 528, and divides by 2^23.
        Assert.Equal((270369 >> 9) / 8388608f, random.NextFloat());
        RandomInterval[] ranges = [new(1, 1), new(3, 8)];
        // The lowest state gives the first number of the first range, the highest the last number
        // of the last range, so upper ends are included.
        Assert.Equal(1, RandomIntervalUtils.GetRandomFromIntervals(XorShift.At(0), ranges));
        Assert.Equal(8, RandomIntervalUtils.GetRandomFromIntervals(XorShift.At(uint.MaxValue), ranges));
    }

    [Fact]
    public void Palette_colours_count_from_one()
    {
        var palette = new Palette([new(1, 0, 0, 1), new(0, 1, 0, 1)]);
        Assert.Equal(new(0, 1, 0, 1), palette.GetColorByIndex(2));
        Assert.Equal(default, palette.GetColorByIndex(0));
        Assert.Equal(default, palette.GetColorByIndex(uint.MaxValue));
    }
}
