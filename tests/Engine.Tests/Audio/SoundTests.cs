using Engine.Audio;
using Engine.Content;

namespace Engine.Tests;

public class SoundTests
{
    static readonly SoundMixer Authored = Load();

    static SoundMixer Load()
    {
        var mixer = new SoundMixer();
        mixer.Load(ContentFolder.Find());
        return mixer;
    }

    [Fact]
    public void Every_authored_sound_can_be_heard()
    {
        Assert.NotEmpty(Authored.Paths);
        foreach (var path in Authored.Paths)
        {
            var samples = Synthesizer.Make(Authored.Find(path)!.Recipe);
            Assert.True(samples.All(float.IsFinite), path);
            Assert.InRange(samples.Max(MathF.Abs), 0.05f, 1.001f);
        }
    }

    [Fact]
    public void Lines_of_a_tune_fit_together()
    {
        foreach (var path in Authored.Paths)
        {
            if (Authored.Find(path)!.Recipe.Tune is not { } tune)
                continue;
            var steps = tune
                .Parts.Select(part => part.Notes.Split([' ', '|'], StringSplitOptions.RemoveEmptyEntries).Length)
                .ToArray();
            Assert.All(
                steps,
                count => Assert.True(steps.Max() % count == 0, $"{path}: {count} steps beside {steps.Max()}")
            );
        }
    }

    [Theory]
    [InlineData("a4", 440f)]
    [InlineData("c4", 261.63f)]
    [InlineData("f#3", 185f)]
    [InlineData("bb1", 58.27f)]
    public void Notes_have_their_pitch(string note, float hertz) =>
        Assert.Equal(hertz, Synthesizer.Frequency(note), 0.01f);

    [Fact]
    public void A_sound_ends_by_itself_with_a_device_and_without()
    {
        var mixer = new SoundMixer();
        mixer.Add("beep", new SoundRecipe { Tones = [new ToneRecipe { Length = 0.1f }] });
        mixer.Add("hum", new SoundRecipe { Loop = true, Tones = [new ToneRecipe { Length = 0.1f, Fall = 0 }] });
        foreach (var silent in new[] { true, false })
        {
            var beep = mixer.Create("beep")!;
            var hum = mixer.Create("hum")!;
            beep.Start();
            hum.Start();
            var heard = Run(0.05f);
            Assert.Equal(silent ? 0 : 1, MathF.Sign(heard));
            Assert.Equal(PlaybackState.Playing, beep.State);
            Run(0.2f);
            Assert.Equal((PlaybackState.Stopped, PlaybackState.Playing), (beep.State, hum.State));
            hum.Stop();
            Run(0.1f);
            Assert.Equal(PlaybackState.Stopping, hum.State);
            Run(0.3f);
            Assert.Equal(PlaybackState.Stopped, hum.State);

            float Run(float seconds)
            {
                var buffer = new float[(int)(seconds * Synthesizer.Rate) * 2];
                if (silent)
                    mixer.Advance(seconds);
                else
                    mixer.Mix(buffer);
                return buffer.Max();
            }
        }
    }
}
