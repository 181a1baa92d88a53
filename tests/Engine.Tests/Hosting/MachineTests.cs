/*
 * Checks what the engine does with its surroundings: browser, locale, desktop notifications,
 * memory load, frame times, sound, noise and tweens. The tests are independent of each other.
 * Where the real machine would get in the way, they pass in a function for it, such as a process
 * launcher, a clock or a lookup of environment variables, and read the result from captured local
 * variables.
 */
using System.Numerics;
using System.Reactive.Disposables;
using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Maths;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Tweens;
using Engine.UI;

namespace Engine.Tests;

public class MachineTests
{
    /// <summary>
    /// The launcher passed in notes its last argument and reports success. For a refused address it
    /// must not be called, so `last` stays null and `Open` returns false.
    /// </summary>
    [Theory]
    [InlineData("https://example.com/a b?c=1&d=$(x)", "https://example.com/a%20b?c=1&d=$(x)")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("/bin/sh", null)]
    [InlineData("--help", null)]
    public void Only_web_addresses_reach_the_browser_and_as_one_argument(string address, string? passed)
    {
        string? last = null;
        Assert.Equal(passed != null, WebAddress.Open(address, (_, arguments) => (last = arguments[^1]) != null));
        Assert.Equal(passed, last);
    }

    /// <summary>
    /// An empty LC_ALL counts as unset and LANG decides, while a filled one wins. The part after a
    /// dot or an @ is dropped, and the locale "C" becomes en-US.
    /// </summary>
    [Theory]
    [InlineData("", "pt_BR.UTF-8", "pt-BR")]
    [InlineData("de_DE@euro", "pt_BR", "de-DE")]
    [InlineData(null, "C.UTF-8", "en-US")]
    public void The_locale_comes_from_the_session(string? all, string language, string expected) =>
        Assert.Equal(
            expected,
            Device.LocaleOf(name =>
                name == "LC_ALL" ? all
                : name == "LANG" ? language
                : null
            )
        );

    [Fact]
    public void Reminders_come_when_due_and_only_to_a_player_who_is_away()
    {
        Assert.SkipUnless(Notifications.IsPermitted, "This desktop shows none.");
        var app = new AppState();
        var now = DateTime.UnixEpoch;
        var shown = "";
        var reminders = new Notifications(app, (_, arguments) => (shown += arguments[^1]) != null, () => now);
        foreach (var (id, text, hours) in new[] { (1, "a", 1), (2, "b", 2), (3, "c", 2), (2, "d", 3) })
            reminders.Schedule(
                new Notification(id, "", "", text, now.AddHours(hours), text == "d" ? TimeSpan.FromHours(1) : null)
            );
        // "d" has replaced "b" under id 2, and "c" is cancelled here. "a" falls due in hour 1
        // while the player is present and is dropped. "d" comes in hour 3 and, as it repeats
        // hourly, again in hour 4.
        reminders.Cancel(3);
        for (var hour = 1; hour <= 4; hour++)
        {
            now = now.AddHours(1);
            app.Focused = hour == 1;
            reminders.Tick();
        }
        Assert.Equal("dd", shown);
    }

    [Fact]
    public void Low_memory_is_told_once_each_time_it_comes_to_that()
    {
        using var host = new GameHost();
        var told = 0;
        host.App.LowMemory += () => told++;
        // Told at 1.1, not again at 1.2, rearmed by 0.7 and told once more at exactly 1, which
        // makes two.
        foreach (var load in new[] { 0.5, 1.1, 1.2, 0.7, 1 })
        {
            host.App.MemoryLoad = () => load;
            host.RunFrame(6);
        }
        Assert.Equal(2, told);
    }

    [Fact]
    public void Frame_times_tell_what_most_frames_kept_within()
    {
        var times = new FrameTimes();
        // Adds 100 down to 0.1, so the percentile can't rely on the order of arrival: 950 of the
        // 1000 values are at most 95. The latest values come newest first.
        for (var i = 1000; i > 0; i--)
            times.Add(i / 10f);
        var latest = new float[2];
        Assert.Equal((95, 2), (times.Percentile(95), times.Latest(latest)));
        Assert.Equal([0.1f, 0.2f], latest);
        times.Reset();
        Assert.Equal(0, times.Percentile(95));
    }

    [Fact]
    public void A_bank_from_bytes_plays_by_id_and_a_muted_group_keeps_its_volume()
    {
        var (mixer, output) = (new SoundMixer(), new float[512]);
        mixer.LoadBank("menu", """{ "hum": { "Loop": true, "Tones": [ { "Fall": 0 } ] } }"""u8);
        // The id is the name of the bank, a slash and the name of the sound. The sound loops, so
        // it is still playing after the mute.
        mixer.Play(Hash128.Of("menu/hum"));
        Assert.True(Loudest() > 0.1f);
        mixer.Mute(SoundGroup.Effects, true);
        Assert.Equal(0, Loudest(), 1e-4f);
        mixer.Mute(SoundGroup.Effects, false);
        Assert.True(Loudest() > 0.1f);

        // Changed volumes take effect gradually while the first buffer is mixed, so this reads the second one.
        float Loudest()
        {
            mixer.Mix(output);
            mixer.Mix(output);
            return output.Max();
        }
    }

    [Fact]
    public void Noise_wanders_without_jumps()
    {
        // Covers -20 to 19.99 in steps of 0.01, so the change of sign is included.
        var values = Enumerable.Range(-2000, 4000).Select(i => Noise.Smooth(i / 100f, 0.37f)).ToArray();
        Assert.InRange(values.Min(), 0, 0.3f);
        Assert.InRange(values.Max(), 0.7f, 1);
        Assert.All(values.Zip(values.Skip(1)), pair => Assert.Equal(pair.First, pair.Second, 0.02f));
    }

    [Fact]
    public void Joined_tweens_start_with_an_appended_call_and_steps_are_counted_in_game_time()
    {
        using var host = new GameHost { Strict = true };
        var sequence = new Sequence()
            .Append(Tween.To(() => 0f, _ => { }, 1, 1))
            .Append(() => { })
            .Join(Tween.To(() => 0f, _ => { }, 1, 1));
        // The joined tween starts with the call at second 1 and ends at 2. Joined to the first
        // tween instead, it would end at 1.
        Assert.Equal(2, sequence.Duration);

        var frame = 0L;
        Streams.AfterSteps(2).Subscribe(_ => frame = host.FrameCount);
        host.RunFrames(20, 1f / 240);
        // Eight frames of 1/240 second make two steps of 1/60.
        Assert.Equal(8, frame);
    }
}
