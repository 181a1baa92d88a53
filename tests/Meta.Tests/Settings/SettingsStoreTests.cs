using Engine.Audio;
using Engine.Injection;
using Engine.Rendering;
using Kestro.Localization;
using Pexa.Client.Bootstrap;
using Pexa.Messages;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Quality;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

public sealed class SettingsStoreTests
{
    readonly RenderSettings _render = new();

    [Fact]
    public void What_was_chosen_is_in_effect_after_a_restart()
    {
        using var session = Drawn();
        session.Get<IAudioGameSettings>().SetVolume(VolumeType.Music, 35);
        session.Get<IMainGameSettings>().SetCameraShakeState(false);
        session.Get<IKeyboardMouseInputActionsSettings>().SetMouseSensitivity(40);
        session.Get<IGamepadInputActionsSettings>().SetGamepadInvert(true);
        session.Get<IVideoGameSettings>().SetQualityPreset(4);
        session.Get<ILocalizationConfigProvider>().Localization.CurrentLanguage.Value = ExtSystemLanguage.German;
        session.Settle();

        session.Quit();
        _render.Samples = 0;
        session.Start();

        var look = session.Get<ICommonInputProvider>().Controls.Movement.FreeLook;
        Assert.Equal(0.35f, session.Get<SoundMixer>()[SoundGroup.Music]);
        Assert.Equal(0, session.Get<ICoreGameSettings>().CurrentCameraShakeMultiplier);
        Assert.Equal("ScaleVector2(x=0.4,y=0.4)", look.BindingAt("<Mouse>/delta").EffectiveProcessors);
        Assert.Contains(
            "),InvertVector2(invertX=True,invertY=True),",
            look.BindingAt("<Gamepad>/rightStick").EffectiveProcessors
        );
        Assert.Equal(4, _render.Samples);
        Assert.Equal(ExtSystemLanguage.German, session.Get<ILocalizationProvider>().Language);
    }

    [Fact]
    public void Every_position_of_the_stick_slider_reads_back_as_it_was_set()
    {
        using var session = new Session();
        var pad = session.Get<IGamepadInputActionsSettings>();

        for (var percent = 1; percent <= 100; percent++)
        {
            pad.SetGamepadSensitivity(percent);
            Assert.Equal(percent, pad.GetGamepadSensitivity());
        }
    }

    [Fact]
    public void A_cheap_preset_holds_in_matches_alone_and_a_change_by_hand_leaves_it()
    {
        using var session = Drawn();
        var video = session.Get<IVideoGameSettings>();
        video.SetQualityPreset(1);
        var presets = video.QualityPreset.Recorded();
        Assert.Equal(1, _render.Scale);

        session.Get<IQualityManager>().SetCoreMode();
        Assert.Equal(0.5f, _render.Scale);

        video.SetSetting(GraphicsSettingType.Shadows, 2);
        Assert.Equal("High", _render.LevelName);
        video.SetSetting(GraphicsSettingType.Shadows, 0);
        Assert.Equal([1, 0, 1], presets);

        session.Get<IKeyRoutingVariableStorage>().SetValue("rnsc", 99);
        Assert.Equal(video.RenderScaleOptions.Count - 1, video.GetSetting(GraphicsSettingType.RenderScale));
    }

    [Fact]
    public void Slow_rounds_lower_the_quality_until_the_player_chooses_one()
    {
        using var session = Drawn();
        session.Get<IQualityManager>().SetCoreMode();

        Play(milliseconds: 40, rounds: 3);
        Assert.Equal("Low", _render.LevelName);
        Play(milliseconds: 15);
        Assert.Equal("Low", _render.LevelName);
        Play(milliseconds: 2);
        Assert.Equal("Medium", _render.LevelName);

        session.Get<IVideoGameSettings>().SetQualityPreset(3);
        Play(milliseconds: 40);
        Assert.Equal("High", _render.LevelName);

        void Play(float milliseconds, int rounds = 1)
        {
            for (var i = 0; i < rounds; i++)
                session
                    .Get<PresetCorrector>()
                    .Correct(new RoundTechMetricAnalyticsData { Gpu = new() { P95 = milliseconds } });
        }
    }

    Session Drawn() => new(bind: services => services.Given(_render));
}
