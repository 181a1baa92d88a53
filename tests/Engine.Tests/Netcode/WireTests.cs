/*
 * Turns structs into arrays of int words and checks their rounding, their prediction and their
 * trip through BitWriter and BitReader. A WordLayout is built from Sample, Pointer or Press and
 * captures a struct into words. Writer and reader must be given the same baseline, since values
 * travel as differences from it. The layout of Sample is static and shared by the tests, while
 * words, writers and readers are made anew in each.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Netcode;

namespace Engine.Tests;

public class WireTests
{
    struct Sample
    {
        [Sync]
        public NetworkTick Tick { get; set; }

        [Sync(Quantization = 1000)]
        public float Rounded;

        [Sync]
        public float Exact;
        /// <summary>
        /// Has no Sync attribute, so the receiver's own value must survive Apply.
        /// </summary>
        public int Local;

        [Sync(Quantization = 1000)]
        public Quaternion Turn;

        [Sync]
        public FixedString32 Text;
    }

    struct Pointer
    {
        [Sync]
        public Entity Target { get; set; }
    }

    struct Press : ICommand
    {
        public float Aim;
        public NetworkTick Tick { get; set; }

        public readonly void Sanitize(bool allowsCheats) { }
    }

    /// <summary>
    /// Capture and Apply ask for an IEntityNames, but neither Sample nor Press holds an Entity, so
    /// these fixed answers do not affect a result.
    /// </summary>
    sealed class NoNames : IEntityNames
    {
        public ReplicaId NameOf(Entity entity) => default;

        public Entity Find(ReplicaId name) => Entity.Null;
    }

    static readonly WordLayout Layout = new(typeof(Sample));

    static int[] WordsOf(Sample value)
    {
        var words = new int[Layout.Words];
        Layout.Capture(value, words, new NoNames());
        return words;
    }

    /// <summary>
    /// Halves go to the even step: 0.0025 * 1000 = 2.5 gives 2, while 3.5 gives 4. NaN and positive
    /// infinity have fixed words of their own. Index 0 is the word of Rounded.
    /// </summary>
    [Theory]
    [InlineData(0.0025f, 2)]
    [InlineData(0.0035f, 4)]
    [InlineData(-0.0025f, -2)]
    [InlineData(0.0005f, 0)]
    [InlineData(12.3456f, 12346)]
    [InlineData(float.NaN, 0)]
    [InlineData(float.PositiveInfinity, int.MinValue)]
    public void A_float_is_rounded_to_the_even_step(float value, int word) =>
        Assert.Equal(word, WordsOf(new Sample { Rounded = value })[0]);

    [Fact]
    public void Changes_arrive_and_leave_alone_what_does_not_travel()
    {
        var baseline = WordsOf(new Sample { Text = "Pippa", Rounded = 1 });
        var writer = new BitWriter();
        Layout.WriteChanges(
            writer,
            WordsOf(
                new Sample
                {
                    Tick = new(7),
                    Rounded = 0.002f,
                    Exact = 0.1f,
                    Local = 1,
                    Text = "Pär",
                }
            ),
            baseline
        );

        var reader = new BitReader(writer.Written);
        var words = new int[Layout.Words];
        Layout.ReadChanges(ref reader, words, baseline);
        var arrived = new Sample { Local = 5 };
        Layout.Apply(words, ref arrived, new NoNames());

        // Rounded returns as two whole steps of 0.001, Local keeps the receiver's 5, and the Turn
        // that the sender left all zero arrives as the identity.
        Assert.Equal(
            new Sample
            {
                Tick = new(7),
                Rounded = 2 * 0.001f,
                Exact = 0.1f,
                Local = 5,
                Turn = Quaternion.Identity,
                Text = "Pär",
            },
            arrived
        );
        // Tick is declared first but laid out last, which is why Rounded is word 0.
        Assert.Equal("Tick", Layout.Fields[^1].Name);
        // Negative zero must count as unchanged from zero, although the bits of the two floats
        // differ.
        Assert.False(Layout.Differs(WordsOf(new Sample { Exact = -0f }), WordsOf(default)));
    }

    /// <summary>
    /// The packed number is baseline minus value, folded so that small distances of either sign
    /// stay small: n becomes 2n and -n becomes 2n - 1. So 5 - 3 = 2 gives 4, and 3 - 5 = -2 gives
    /// 3. The last row overflows and must still come back whole.
    /// </summary>
    [Theory]
    [InlineData(3, 5, 4u)]
    [InlineData(5, 3, 3u)]
    [InlineData(9, 9, 0u)]
    [InlineData(int.MinValue, 0, uint.MaxValue)]
    public void A_number_travels_as_its_distance_from_the_baseline(int value, int baseline, uint packed)
    {
        var writer = new BitWriter();
        writer.Delta(value, baseline);

        Assert.Equal(packed, new BitReader(writer.Written).Packed());
        Assert.Equal(value, new BitReader(writer.Written).Delta(baseline));
    }

    /// <summary>
    /// The last number is an upper limit in bits. An unchanged value may take 1 bit, and 0.1, which
    /// has no short binary form, may take 44, more than its raw 32.
    /// </summary>
    [Theory]
    [InlineData(12.5f, 12.25f, 12)]
    [InlineData(16f, 15.75f, 12)]
    [InlineData(-12.25f, 12.25f, 15)]
    [InlineData(0f, 359.5f, 35)]
    [InlineData(0.1f, 12.25f, 44)]
    [InlineData(float.NaN, float.NaN, 7)]
    [InlineData(3f, 3f, 1)]
    public void A_rounded_float_takes_few_bits_and_any_other_arrives_too(float value, float baseline, int mostBits)
    {
        var old = BitConverter.SingleToInt32Bits(baseline);
        var writer = new BitWriter();
        writer.RoundedFloatDelta(BitConverter.SingleToInt32Bits(value), old);

        Assert.InRange(writer.BitCount, 1, mostBits);
        Assert.Equal(value, BitConverter.Int32BitsToSingle(new BitReader(writer.Written).RoundedFloatDelta(old)));
    }

    [Fact]
    public void The_floats_of_commands_keep_their_sign_when_they_pass_zero()
    {
        var layout = new WordLayout(typeof(Press));
        var sent = new int[layout.Words];
        var received = new int[layout.Words];
        foreach (var value in (float[])[-0.25f, -0f, 4.5f, 0f, -12f, 0f, -0f, -3f])
        {
            var words = new int[layout.Words];
            layout.Capture(new Press { Aim = value }, words, new NoNames());
            var writer = new BitWriter();
            layout.WriteAll(writer, words, sent);
            var reader = new BitReader(writer.Written);
            // The baseline is a copy, because received is also what ReadAll fills.
            layout.ReadAll(ref reader, received, received.ToArray());
            // Each value is coded against the one before it, so both sides move their baseline on
            // after every message.
            sent = words;

            Assert.Equal(value, BitConverter.Int32BitsToSingle(received[0]));
        }
    }

    [Fact]
    public void The_spawn_tick_of_an_entity_is_guessed_with_its_oldest_id()
    {
        int[] words = [9, 200];

        new WordLayout(typeof(Pointer)).Predict(
            new DeltaPredictor(new(40), new(30), new(20), new(10)),
            words,
            [7, 100],
            [7, 100]
        );

        // The second word goes on by its last step, 200 + (200 - 100) = 300. The first stays 9,
        // where the same rule would give 11.
        Assert.Equal([9, 300], words);
    }

    /// <summary>
    /// 29 bytes of text still fit and 30 do not. In the last row the length claims 29 bytes but
    /// only 2 + 4 follow.
    /// </summary>
    [Theory]
    [InlineData(29, 29, false)]
    [InlineData(30, 30, true)]
    [InlineData(29, 2, true)]
    public void A_text_that_is_too_long_or_cut_off_fails_its_message(uint length, int bytes, bool fails)
    {
        var writer = new BitWriter();
        // Six words come before the text in this layout, so the length has to follow them.
        for (var i = 0; i < 6; i++)
            writer.Word(0);
        writer.Bits(length, 16);
        for (var i = 0; i < bytes + 4; i++)
            writer.Bits('a', 8);

        var reader = new BitReader(writer.Written);
        Layout.ReadPlain(ref reader, new int[Layout.Words]);

        Assert.Equal(fails, reader.HasFailed);
    }
}
