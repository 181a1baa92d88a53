using System.Numerics;
using System.Text;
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
            var recipe = Authored.Find(path)!.Recipe;
            var samples = recipe is { Loop: true, Tune: not null } ? Hear(recipe, 3) : Synthesizer.Make(recipe);
            Assert.True(samples.All(float.IsFinite), path);
            Assert.InRange(samples.Max(MathF.Abs), 0.05f, 1.001f);
            var timbres = recipe.Parameters.Values.SelectMany(parameter => parameter.Timbres);
            foreach (var take in recipe.Takes.Concat(timbres.SelectMany(timbre => timbre.Takes)))
                Assert.InRange(
                    Synthesizer.Make(new SoundRecipe { Tones = take.Tones, Tune = take.Tune }).Max(MathF.Abs),
                    0.05f,
                    1.001f
                );
        }
    }

    [Fact]
    public void All_takes_of_a_sound_are_heard_and_none_twice_in_a_row()
    {
        Timbre Take(float pitch) => new() { Tones = [new ToneRecipe { Pitch = [pitch], Length = 0.05f }] };
        var mixer = new SoundMixer();
        mixer.Add(
            "step",
            new SoundRecipe
            {
                Vary = 0,
                Tones = Take(200).Tones,
                Takes = [Take(300), Take(400)],
            }
        );
        var heard = new List<float>();
        for (var i = 0; i < 30; i++)
        {
            mixer.Play("step");
            var buffer = new float[Synthesizer.Rate];
            mixer.Mix(buffer);
            heard.Add(buffer.Sum(MathF.Abs));
        }
        Assert.Equal(3, heard.Distinct().Count());
        Assert.DoesNotContain(heard.Zip(heard.Skip(1)), pair => pair.First == pair.Second);
    }

    [Fact]
    public void Strokes_of_a_drum_differ()
    {
        var drum = new TuneRecipe.Part { Notes = "x x x x", Tones = [new ToneRecipe { Wave = Wave.Noise }] };
        var tune = new TuneRecipe
        {
            Tempo = 60,
            StepsPerBeat = 1,
            Parts = [drum],
        };
        var heard = Hear(new SoundRecipe { Loop = true, Tune = tune }, 4);
        var strokes = heard.Chunk(Synthesizer.Rate * 2).Select(second => second.Sum(MathF.Abs));
        Assert.Equal(4, strokes.Distinct().Count());
    }

    [Fact]
    public void A_variant_can_have_takes_of_its_own()
    {
        Timbre Cry(float pitch) => new() { Tones = [new ToneRecipe { Pitch = [pitch], Length = 0.05f }] };
        var voices = new ParameterRecipe { Range = [0, 1], Timbres = [new(), new() { Takes = [Cry(800)] }] };
        var mixer = new SoundMixer();
        mixer.Add(
            "hero",
            new SoundRecipe
            {
                Vary = 0,
                Tones = Cry(200).Tones,
                Parameters = { ["voice"] = voices },
            }
        );
        mixer.Add("frog", new SoundRecipe { Vary = 0, Tones = Cry(800).Tones });
        float[] Hear(string path, float voice)
        {
            var buffer = new float[Synthesizer.Rate];
            var sound = mixer.Create(path)!;
            sound.SetParameter("voice", voice);
            sound.Start();
            mixer.Mix(buffer);
            return buffer;
        }
        Assert.Equal(Hear("frog", 0), Hear("hero", 1));
        Assert.NotEqual(Hear("frog", 0), Hear("hero", 0));
    }

    [Fact]
    public void Lines_of_a_tune_fit_together()
    {
        foreach (var path in Authored.Paths)
        {
            var recipe = Authored.Find(path)!.Recipe;
            foreach (var tune in recipe.Takes.Select(take => take.Tune).Append(recipe.Tune).OfType<TuneRecipe>())
            foreach (var section in tune.Sections)
            {
                var steps = tune.Parts.ConvertAll(part => part.LineOf(section).Length);
                Assert.All(
                    steps,
                    count =>
                        Assert.True(steps.Max() % count == 0, $"{path}, {section}: {count} steps beside {steps.Max()}")
                );
            }
        }
    }

    [Theory]
    [InlineData(""" "Echo": [0.2, 1] """)]
    [InlineData(""" "Echo": [0.2] """)]
    [InlineData(""" "Tune": { "Tempo": 0 } """)]
    [InlineData(""" "Tones": [ { "Length": 1e9 } ] """)]
    public void A_number_that_no_computer_could_play_is_refused_when_it_is_read(string wrong)
    {
        var bank = Encoding.UTF8.GetBytes($$"""{ "fine": {}, "endless": { "Loop": true, {{wrong}} } }""");
        var error = Assert.Throws<ContentException>(() => new SoundMixer().LoadBank("music", bank));
        Assert.Contains("'endless'", error.Message);
    }

    /// <summary>A tune is mixed note by note. At any pitch, and wherever it ends, it must sound as if all its notes had
    /// been written out.</summary>
    [Theory]
    [InlineData(0, 1f, 1f)]
    [InlineData(1, 0f, 1f)]
    [InlineData(-1, 1f, 0f)]
    public void A_looped_tune_starts_over_and_has_two_sides(float pan, float left, float right)
    {
        var part = new TuneRecipe.Part
        {
            Notes = "a4 . c5:3 . .",
            In = { ["B"] = "e4 . . . g4:2" },
            Pan = pan / 2,
            Tones = [new ToneRecipe { Length = 0.3f, Pan = pan / 2 }],
        };
        var recipe = new SoundRecipe
        {
            Loop = true,
            Vary = 0,
            Tune = new TuneRecipe { Sections = ["A", "B"], Parts = [part] },
        };
        var written = Synthesizer.Make(recipe);
        var heard = Hear(recipe, 4);
        for (var i = 0; i < heard.Length; i += 2)
        {
            var expected = written[i / 2 % written.Length];
            Assert.Equal(expected * left, heard[i], 0.001f);
            Assert.Equal(expected * right, heard[i + 1], 0.001f);
        }
    }

    [Fact]
    public void A_tune_can_begin_in_its_middle()
    {
        var part = new TuneRecipe.Part
        {
            Notes = "a4 . . c5@5 .",
            In = { ["B"] = "e4:2 . g4 ." },
            Tones = [new ToneRecipe { Length = 0.1f }],
        };
        float[] HearFrom(string[] sections, string[] starts) =>
            Hear(
                new SoundRecipe
                {
                    Tune = new TuneRecipe
                    {
                        Tempo = 60,
                        Sections = sections,
                        Starts = starts,
                        Parts = [part],
                    },
                },
                1
            );

        var expected = HearFrom(["B", "A"], []);
        var heard = HearFrom(["A", "B"], ["B"]);
        Assert.All(expected, (sample, i) => Assert.Equal(sample, heard[i], 0.0001f));
    }

    [Fact]
    public void When_a_tune_comes_round_again_another_instrument_plays_it_and_none_plays_the_same_twice()
    {
        var part = new TuneRecipe.Part
        {
            Notes = "a4:4 . . . .",
            Tones = [new ToneRecipe { Length = 0.4f, Fall = 0 }],
            OtherTones = [new ToneRecipe { Pitch = [880], Fall = 0 }],
        };
        var mixer = new SoundMixer();
        var tune = new TuneRecipe { Tempo = 75, Parts = [part] };
        mixer.Add(
            "tune",
            new SoundRecipe
            {
                Group = SoundGroup.Music,
                Loop = true,
                Vary = 0,
                Tune = tune,
            }
        );
        mixer.Create("tune")!.Start();
        var times = Enumerable.Range(0, 4).Select(_ => HearOnce()).ToList();

        Assert.Equal([440, 880, 440, 880], times.ConvertAll(time => (int)MathF.Round(time.hertz / 20) * 20));
        Assert.Equal(4, times.Select(time => time.loudest).Distinct().Count());

        (float hertz, float loudest) HearOnce()
        {
            var heard = new float[Synthesizer.Rate * 2];
            mixer.Mix(heard);
            // What the walls answer doesn't change the pitch.
            var middle = heard.Chunk(2).Select(sides => sides[0] + sides[1]).Skip(8820).Take(17640).ToArray();
            var crossings = middle.Zip(middle.Skip(1)).Count(pair => pair.First < 0 && pair.Second >= 0);
            return (crossings / 0.4f, middle.Max());
        }
    }

    [Fact]
    public void Who_accompanies_at_the_side_gives_way_while_the_theme_is_heard()
    {
        float LoudestAtTheSide(string theme)
        {
            var tone = new ToneRecipe { Length = 0.1f };
            // The theme itself is silent here.
            var lead = new TuneRecipe.Part
            {
                Notes = theme,
                Tones = [tone],
                OtherTones = [tone],
                Volume = 0,
            };
            var side = new TuneRecipe.Part
            {
                Notes = "x . . .",
                Tones = [tone],
                Pan = 1,
            };
            return Hear(
                    new SoundRecipe
                    {
                        Tune = new TuneRecipe { BehindTheme = 0.5f, Parts = [lead, side] },
                    },
                    1
                )
                .Max();
        }
        Assert.Equal(LoudestAtTheSide(".") / 2, LoudestAtTheSide("c4 . . ."), 0.001f);
    }

    [Fact]
    public void A_tune_turns_to_its_climax_at_the_end_of_a_phrase_and_stays_there()
    {
        // Only the climax can be heard. Sections have two phrases of a tenth of a second.
        var part = new TuneRecipe.Part
        {
            Notes = ". . . .",
            In = { ["C"] = "a4:3 . . ." },
            Tones = [new ToneRecipe { Fall = 0 }],
        };
        var mixer = new SoundMixer();
        var tune = new TuneRecipe
        {
            Tempo = 300,
            Sections = ["A", "B", "C"],
            Climax = "C",
            StepsPerPhrase = 2,
            Parts = [part],
        };
        mixer.Add("tune", new SoundRecipe { Loop = true, Tune = tune });
        mixer.Create("tune")!.Start();
        bool IsHeardWithin(float seconds)
        {
            var samples = new float[(int)(seconds * Synthesizer.Rate) * 2];
            for (var i = 0; i < samples.Length; i += 882)
                mixer.Mix(samples.AsSpan(i, Math.Min(882, samples.Length - i)));
            return samples.Max() > 0.1f;
        }

        // Without the end of a round, the tune never gets there.
        Assert.False(IsHeardWithin(1.05f));
        mixer.IsClimax = true;
        Assert.False(IsHeardWithin(0.03f));
        for (var i = 0; i < 20; i++)
            Assert.True(IsHeardWithin(0.05f));
        mixer.IsClimax = false;
        IsHeardWithin(0.1f);
        Assert.False(IsHeardWithin(0.5f));
    }

    [Fact]
    public void A_sound_card_does_not_wait_for_a_tune_which_then_begins_with_its_first_note()
    {
        Assert.Equal(Begin(isLive: false), Begin(isLive: true));

        static float[] Begin(bool isLive)
        {
            var mixer = MixerWithTune(isLive);
            mixer.Create("tune")!.Start();
            var heard = new float[Synthesizer.Rate / 10];
            while (heard.All(sample => sample == 0))
                mixer.Mix(heard);
            return heard;
        }
    }

    [Fact]
    public void A_tune_that_was_created_in_time_is_heard_at_once()
    {
        var heard = new float[Synthesizer.Rate / 10];
        // How long it takes to be ready hangs on the machine.
        for (var pause = 10; pause < 20_000 && heard.All(sample => sample == 0); pause *= 4)
        {
            var mixer = MixerWithTune(isLive: true);
            var tune = mixer.Create("tune")!;
            Thread.Sleep(pause);
            tune.Start();
            mixer.Mix(heard);
        }
        Assert.Contains(heard, sample => sample != 0);
    }

    static SoundMixer MixerWithTune(bool isLive)
    {
        var part = new TuneRecipe.Part { Notes = "a4 c5 e5 .", Tones = [new ToneRecipe { Length = 9 }] };
        var mixer = new SoundMixer { IsLive = isLive };
        mixer.Add(
            "tune",
            new SoundRecipe
            {
                Loop = true,
                Vary = 0,
                Tune = new TuneRecipe { Parts = [part] },
            }
        );
        return mixer;
    }

    /// <summary>Returns the sound of a recipe, mixed in pieces of uneven length, as a device asks for them.</summary>
    static float[] Hear(SoundRecipe recipe, int seconds)
    {
        var mixer = new SoundMixer();
        mixer.Add(
            "tune",
            new SoundRecipe
            {
                Loop = true,
                Vary = 0,
                Tune = recipe.Tune,
                Echo = recipe.Echo,
            }
        );
        mixer.Create("tune")!.Start();
        var heard = new float[seconds * Synthesizer.Rate * 2];
        for (var i = 0; i < heard.Length; i += 1998)
            mixer.Mix(heard.AsSpan(i, Math.Min(1998, heard.Length - i)));
        return heard;
    }

    [Theory]
    [InlineData("a4", 440f)]
    [InlineData("c4", 261.63f)]
    [InlineData("f#3", 185f)]
    [InlineData("bb1", 58.27f)]
    public void Notes_have_their_pitch(string note, float hertz) =>
        Assert.Equal(hertz, Synthesizer.Frequency(note), 0.01f);

    [Theory]
    [InlineData(Wave.Plucked, 82.41f)]
    [InlineData(Wave.Plucked, 880f)]
    [InlineData(Wave.Struck, 440f)]
    public void Strings_and_bars_are_in_tune_and_lose_their_brightness(Wave wave, float pitch)
    {
        var samples = Synthesizer.Make(
            new SoundRecipe
            {
                Tones =
                [
                    new ToneRecipe
                    {
                        Wave = wave,
                        Pitch = [pitch],
                        Length = 1.5f,
                        Fall = 0,
                    },
                ],
            }
        );
        // The second half of a second holds the pitch itself, and neither of its neighbours a quarter of a tone away.
        var late = samples.AsSpan(Synthesizer.Rate / 2, Synthesizer.Rate / 2).ToArray();
        Assert.True(Strength(late, pitch) > 2 * Strength(late, pitch * 1.03f));
        Assert.True(Strength(late, pitch) > 2 * Strength(late, pitch / 1.03f));
        var early = samples[..(Synthesizer.Rate / 10)];
        Assert.True(Edge(late) < Edge(early) * 0.85f);

        static double Strength(float[] samples, float pitch) =>
            samples
                .Select(
                    (sample, i) => sample * Complex.FromPolarCoordinates(1, i * pitch * Math.Tau / Synthesizer.Rate)
                )
                .Aggregate(Complex.Add)
                .Magnitude;
    }

    [Fact]
    public void A_mouth_glides_from_vowel_to_vowel()
    {
        var tone = new ToneRecipe
        {
            Wave = Wave.Voice,
            Pitch = [200],
            Length = 1,
            Fall = 0,
            Formants =
            [
                [800],
                [2400],
            ],
        };
        var samples = Synthesizer.Make(new SoundRecipe { Tones = [tone] });
        var quarter = Synthesizer.Rate / 4;
        Assert.True(Edge(samples[quarter..(2 * quarter)]) > Edge(samples[..quarter]) * 1.2f);
        Assert.True(Edge(samples[(3 * quarter)..]) > Edge(samples[..quarter]) * 1.8f);
    }

    /// <summary>How bright samples sound.</summary>
    static float Edge(float[] samples) =>
        samples.Zip(samples.Skip(1), (a, b) => MathF.Abs(b - a)).Average() / samples.Average(MathF.Abs);

    [Theory]
    [InlineData(Wave.Plucked)]
    [InlineData(Wave.Struck)]
    [InlineData(Wave.Noise)]
    public void An_accent_is_brighter_and_a_soft_note_duller(Wave wave)
    {
        var tone = new ToneRecipe { Wave = wave, Filter = wave == Wave.Noise ? [2000] : [] };
        var edges = new[] { "a4@4", "a4", "a4@12" }.Select(Played).Select(Edge).ToArray();
        Assert.True(edges[0] < edges[1] * 0.9f && edges[1] * 1.05f < edges[2], string.Join(' ', edges));

        float[] Played(string note)
        {
            var tune = new TuneRecipe { Parts = [new TuneRecipe.Part { Notes = note, Tones = [tone] }] };
            return Synthesizer.Make(new SoundRecipe { Tune = tune });
        }
    }

    [Fact]
    public void Who_blows_joins_the_notes_of_a_breath_and_begins_a_repeated_one_anew()
    {
        var horn = new ToneRecipe
        {
            Wave = Wave.Saw,
            Filter = [2000],
            Fall = 0,
            Swell = 0.3f,
            VibratoDepth = 0.01f,
        };
        var part = new TuneRecipe.Part { Notes = "a3:4 . . . b3:4 . . . b3:4 . . .", Tones = [horn] };
        var samples = Synthesizer.Make(
            new SoundRecipe
            {
                Group = SoundGroup.Music,
                Tune = new TuneRecipe { Parts = [part] },
            }
        );
        Assert.True(Loudness(0.5f) > 0.5f * Loudness(0.4f));
        Assert.True(Loudness(0.99f) < 0.25f * Loudness(0.9f));

        float Loudness(float seconds) =>
            samples.AsSpan((int)(seconds * Synthesizer.Rate), Synthesizer.Rate / 100).ToArray().Max(MathF.Abs);
    }

    [Fact]
    public void An_instrument_can_sound_an_octave_above_its_notes()
    {
        var part = new TuneRecipe.Part { Notes = "a3", Tones = [new ToneRecipe { Pitch = [880] }] };
        var heard = Synthesizer.Make(new SoundRecipe { Tune = new TuneRecipe { Parts = [part] } });
        Assert.Equal(Synthesizer.Make(new SoundRecipe { Tones = [new ToneRecipe { Pitch = [440] }] }), heard);
    }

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

    [Theory]
    [InlineData(-3)]
    [InlineData(3)]
    public void What_is_at_one_side_reaches_that_ear_first_and_louder(float side)
    {
        var mixer = new SoundMixer();
        mixer.Add("clap", new SoundRecipe { Tones = [new ToneRecipe { Length = 0.1f }] });
        mixer.Play("clap", new Vector3(side, 0, 0));
        var heard = new float[8820];
        mixer.Mix(heard);

        float[] Ear(bool isRight) => [.. heard.Where((_, i) => i % 2 == 1 == isRight)];
        var near = Ear(side > 0);
        var far = Ear(side < 0);
        Assert.True(near.Max() > far.Max() * 2);
        Assert.InRange(Array.FindIndex(far, v => v != 0) - Array.FindIndex(near, v => v != 0), 10, 30);
    }

    [Fact]
    public void What_is_far_away_echoes_more_and_what_is_behind_is_duller()
    {
        var near = Hear(1);
        var far = Hear(12);
        var behind = Hear(-12);
        Assert.True(far.echo > near.echo * 2);
        Assert.InRange(behind.edge / far.edge, 0.6f, 0.8f);

        // The ears are at the camera, and the hero is before it.
        static (float edge, float echo) Hear(float ahead)
        {
            var mixer = new SoundMixer { Listener = new Vector3(0, 0, -4), AttenuationFrom = Vector3.Zero };
            mixer.Add("place", new SoundRecipe { Loop = true, Room = [0.3f, 0.2f] });
            var hiss = new ToneRecipe { Wave = Wave.Noise, Fall = 0 };
            mixer.Add("hiss", new SoundRecipe { Vary = 0, Tones = [hiss] });
            mixer.Create("place")!.Start();
            mixer.Play("hiss", new Vector3(0, 0, ahead));
            var heard = new float[Synthesizer.Rate];
            for (var i = 0; i < heard.Length; i += 882)
                mixer.Mix(heard.AsSpan(i, Math.Min(882, heard.Length - i)));
            // The sound itself takes 0.2 s, of which the first 0.01 s are without an answer.
            var left = heard.Where((_, i) => i % 2 == 0).ToArray();
            var alone = left[..441];
            return (
                alone.Zip(alone.Skip(1), (a, b) => MathF.Abs(b - a)).Average(),
                left[9000..13000].Average(MathF.Abs) / alone.Average(MathF.Abs)
            );
        }
    }

    [Theory]
    [InlineData(0, 0.6f)]
    [InlineData(25, 0.99f)]
    public void A_blow_nearby_presses_other_effects_down_for_a_moment(float metres, float share)
    {
        var mixer = new SoundMixer();
        mixer.Add("saw", new SoundRecipe { Loop = true, Tones = [new ToneRecipe { Length = 0.1f, Fall = 0 }] });
        var blow = new SoundRecipe { Tones = [new ToneRecipe { Length = 1, Volume = 0 }] };
        blow.Ducks[SoundGroup.Effects] = 0.5f;
        mixer.Add("blow", blow);
        var saw = mixer.Create("saw")!;
        saw.Position = new Vector3(3, 0, 0);
        saw.Start();
        var usual = Hear(0.1f);

        mixer.Play("blow", new Vector3(metres, 0, 0));
        Hear(0.02f);
        Assert.InRange(Hear(0.02f) / usual, share - 0.05f, share + 0.05f);
        Hear(0.3f);
        Assert.Equal(usual, Hear(0.1f), 0.001f);

        float Hear(float seconds)
        {
            var heard = new float[(int)(seconds * 100) * 882];
            for (var i = 0; i < heard.Length; i += 882)
                mixer.Mix(heard.AsSpan(i, 882));
            return heard.Max();
        }
    }

    [Fact]
    public void A_place_answers_on_both_sides_and_falls_silent()
    {
        var mixer = new SoundMixer();
        mixer.Add("place", new SoundRecipe { Loop = true, Room = [0.3f, 0.2f] });
        mixer.Add("clap", new SoundRecipe { Tones = [new ToneRecipe { Length = 0.01f }] });
        mixer.Create("place")!.Start();

        mixer.Play("clap");
        Hear(0.02f);
        var answer = Hear(0.2f);
        Assert.InRange(answer.Max(), 0.005f, 0.1f);
        Assert.Contains(answer.Chunk(2), sides => Math.Abs(sides[0] - sides[1]) > 0.005f);
        Hear(0.5f);
        Assert.All(Hear(0.1f), sample => Assert.Equal(0, sample));

        float[] Hear(float seconds)
        {
            // A device asks for less at a time than the answer takes to come.
            var heard = new float[(int)(seconds * 100) * 882];
            for (var i = 0; i < heard.Length; i += 294)
                mixer.Mix(heard.AsSpan(i, 294));
            return heard;
        }
    }

    [Fact]
    public void A_jingle_waits_for_the_beat_of_the_music_and_does_not_press_it_down_before()
    {
        var mixer = new SoundMixer();
        var tone = new ToneRecipe { Length = 0.4f, Fall = 0 };
        var drum = new TuneRecipe { Tempo = 60, Parts = [new TuneRecipe.Part { Notes = "x . . .", Tones = [tone] }] };
        mixer.Add(
            "drum",
            new SoundRecipe
            {
                Group = SoundGroup.Music,
                Loop = true,
                Tune = drum,
            }
        );
        mixer.Add(
            "jingle",
            new SoundRecipe
            {
                OnBeat = true,
                Tones = [tone],
                Ducks = { [SoundGroup.Music] = 0 },
            }
        );
        mixer.Play("drum");
        var alone = Hear(0.05f);
        mixer.Play("jingle");
        Hear(0.25f);
        Assert.Equal(alone, Hear(0.05f), 0.3f * alone);
        Hear(0.55f);
        Assert.Equal(0, Hear(0.08f), 0.1f * alone);
        Assert.True(Hear(0.1f) > 1.2f * alone);

        float Hear(float seconds)
        {
            var loudest = 0f;
            for (var piece = new float[882]; seconds > 0.005f; seconds -= 0.01f)
            {
                mixer.Mix(piece);
                loudest = Math.Max(loudest, piece.Max());
            }
            return loudest;
        }
    }

    [Fact]
    public void Many_equal_sounds_that_start_together_are_no_blast_and_none_is_made_up_for_after_a_pause()
    {
        var mixer = new SoundMixer();
        mixer.Add("fanfare", new SoundRecipe { Vary = 0, Tones = [new ToneRecipe { Length = 0.2f }] });
        var one = Hear(1);
        Assert.InRange(Hear(8), one, one * 2.01f);
        mixer.Paused = true;
        Assert.Equal(0, Hear(8));
        mixer.Paused = false;
        Assert.Equal(0, Hear(0));

        float Hear(int count)
        {
            for (var i = 0; i < count; i++)
                mixer.Play("fanfare", volume: 0.2f);
            var buffer = new float[Synthesizer.Rate];
            mixer.Mix(buffer);
            return buffer.Max();
        }
    }

    [Fact]
    public void Bells_that_ring_apart_can_be_counted()
    {
        var mixer = new SoundMixer();
        var bell = new ToneRecipe { Length = 0.05f };
        mixer.Add("bell", new SoundRecipe { Apart = 0.1f, Tones = [bell] });
        for (var i = 0; i < 4; i++)
            mixer.Play("bell", Vector3.UnitZ);

        var rings = new List<bool>();
        for (var piece = new float[882]; rings.Count < 60; )
        {
            mixer.Mix(piece);
            rings.Add(piece.Max() > 0.01f);
        }
        Assert.Equal(4, rings.Zip(rings.Prepend(false)).Count(pair => pair is (true, false)));
    }

    [Fact]
    public void Of_blows_into_a_crowd_each_is_softer()
    {
        var mixer = new SoundMixer();
        var knock = new ToneRecipe { Length = 0.05f };
        var ducks = new Dictionary<SoundGroup, float> { [SoundGroup.Effects] = 0.5f };
        mixer.Add(
            "blow",
            new SoundRecipe
            {
                Volume = 0.4f,
                Vary = 0,
                Ducks = ducks,
                Tones = [knock],
            }
        );
        var alone = Hear();
        var second = Hear();
        Assert.InRange(second, alone * 0.5f, alone * 0.8f);
        Assert.InRange(Hear(), alone * 0.2f, second * 0.95f);
        mixer.Advance(4);
        Assert.Equal(alone, Hear(), 0.01f);

        float Hear()
        {
            mixer.Play("blow");
            var buffer = new float[Synthesizer.Rate / 5];
            mixer.Mix(buffer);
            return buffer.Max();
        }
    }
}
