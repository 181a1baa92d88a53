/*
 * Drives the settings through a running session and checks what reaches the sound, input, render
 * and window layers. Tests choose values through the settings interfaces, Save stores them, and a
 * restart or a switch to core mode shows what is then applied. Drawn binds the shared _render
 * object into a session, so a test can read the effect of a quality change from its fields.
 * FakeWindow does the same for the window by keeping the last shape it was given.
 */
using Engine.Audio;
using Engine.Hosting;
using Engine.Injection;
using Engine.Rendering;
using Kestro.Localization;
using Pexa.Client.Bootstrap;
using Pexa.Messages;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.Platform.Notifications;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Quality;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

public sealed class SettingsStoreTests
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so nothing carries over
    /// between tests. Within a test the object outlives a restart of the session, because the same
    /// one is bound again.
    /// </summary>
    readonly RenderSettings _render = new();

    [Fact]
    public void What_was_chosen_is_in_effect_after_a_restart()
    {
        using var session = Drawn();
        session.Get<IMainGameSettings>().SetCameraShakeState(false);
        session.Get<IKeyboardMouseInputActionsSettings>().SetMouseSensitivity(40);
        session.Get<IGamepadInputActionsSettings>().SetGamepadInvert(true);
        Save(session);
        // The preset, the language and the volume are set after Save, so they have to survive the
        // kill without it.
        session.Get<IVideoGameSettings>().SetQualityPreset(4);
        session.Get<ILocalizationConfigProvider>().Localization.CurrentLanguage.Value = ExtSystemLanguage.German;
        session.Get<IAudioGameSettings>().SetVolume(VolumeType.Music, 35);
        session.Settle();

        session.Kill();
        // Clears what the preset wrote into the shared object, so the 4 asserted below can only
        // come from the restarted session.
        _render.Samples = 0;
        session.Start();

        var look = session.Get<ICommonInputProvider>().Controls.Movement.FreeLook.Bindings;
        Assert.Equal(0.35f, session.Get<SoundMixer>()[SoundGroup.Music]);
        Assert.Equal(0, session.Get<ICoreGameSettings>().CurrentCameraShakeMultiplier);
        // A sensitivity of 40 arrives as a factor of 0.4 on both axes, just as the volume of 35
        // arrives as 0.35.
        Assert.Equal("ScaleVector2(x=0.4,y=0.4)", look.First(one => one.Path == "<Mouse>/delta").EffectiveProcessors);
        Assert.Contains(
            "),InvertVector2(invertX=True,invertY=True),",
            look.First(one => one.Path == "<Gamepad>/rightStick").EffectiveProcessors
        );
        Assert.Equal(4, _render.Samples);
        Assert.Equal(ExtSystemLanguage.German, session.Get<ILocalizationProvider>().Language);
    }

    [Fact]
    public void Another_machine_of_the_player_has_all_settings_but_those_of_the_screen()
    {
        using var session = Drawn();
        var touch = session.Get<IMobileGameSettings>();
        // Each control gets a position made from its own enum number, so two swapped controls
        // would fail the comparison after the restart.
        var layout = touch.ControlsTransform.ToDictionary(
            control => control.Key,
            control => control.Value with { Position = new((int)control.Key, 12.5f) }
        );
        session.Get<IKeyboardMouseInputActionsSettings>().SetMouseSensitivity(40);
        session.Get<IGamepadInputActionsSettings>().SetGamepadInvert(true);
        touch.JoystickMode = JoystickMode.Dynamic;
        touch.ResetCustomControls();
        touch.SetCustomControlsTransform(layout);
        touch.ChooseCustomControls(session.Get<UiControlsSettingsConfig>());
        session.Get<INotificationsActivatedStateHolder>().SetNotificationsEnabledState(false);
        session.Get<IKeyRoutingVariableStorage>().SetValue($"{(int)InputActionType.hit}kbd", "Enter");
        session.Get<IVideoGameSettings>().SetQualityPreset(1);
        Save(session);
        session.Settle();
        session.Quit();
        // Deleting the local stores makes the next start look like another machine of the same
        // player: what is asserted afterwards cannot have been read from these two files.
        foreach (var file in Directory.GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories))
            if (Path.GetFileName(file) is "variableStorage.json" or "playerPrefsStore.dat")
                File.Delete(file);

        session.Start();
        // Read before the menus open, so the start alone must have restored it.
        Assert.False(session.Get<INotificationsActivatedStateHolder>().NotificationsActivated.Value);
        session.OpenMenus();

        var keyboard = session.Get<IKeyboardMouseInputActionsSettings>();
        Assert.Equal((40, "Enter"), (keyboard.GetMouseSensitivity(), keyboard.GetKeyboardKey(InputActionType.hit)));
        Assert.True(session.Get<IGamepadInputActionsSettings>().GetGamepadInvert());
        touch = session.Get<IMobileGameSettings>();
        Assert.Equal(JoystickMode.Dynamic, touch.JoystickMode);
        Assert.Equal(layout, touch.ControlsTransform);
        // The key has to be absent although a quality preset was chosen and saved above, because
        // screen settings stay with the machine.
        Assert.False(session.Get<IKeyRoutingVariableStorage>().HasValue("vchs"));
    }

    [Fact]
    public void Every_position_of_the_stick_slider_reads_back_as_it_was_set()
    {
        using var session = new Session();
        var pad = session.Get<IGamepadInputActionsSettings>();

        // Each whole percent must survive the conversion to the stored form and back, so a
        // rounding that is off by one at any step fails here.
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
        // The same preset that left the scale at 1 before now halves it, because core mode has
        // been entered.
        Assert.Equal(0.5f, _render.Scale);

        video.SetSetting(GraphicsSettingType.Shadows, 2);
        Assert.Equal("High", _render.LevelName);
        video.SetSetting(GraphicsSettingType.Shadows, 0);
        // The recording opens with the current preset 1. Raising the shadows by hand turns it to
        // 0, and putting them back to 0 makes the settings match preset 1 again.
        Assert.Equal([1, 0, 1], presets);

        // A stored index past the end is read as the last option, so 99 gives Count - 1.
        session.Get<IKeyRoutingVariableStorage>().SetValue("rnsc", 99);
        Assert.Equal(video.RenderScaleOptions.Count - 1, video.GetSetting(GraphicsSettingType.RenderScale));
    }

    [Fact]
    public void Rounds_correct_the_quality_of_the_next_start_until_the_player_chooses_one()
    {
        // These are P95 GPU times in milliseconds, as handed to the corrector by Play. In the
        // sequence below, one slow round leaves the detected preset in use, a fast one stores the
        // next higher preset, and a further slow one takes that back.
        const float slow = 40,
            good = 15,
            fast = 2,
            unmeasured = 0;
        using var session = Drawn();
        var detected = session.Get<AutoPresetDetector>().GetBestPreset();

        Play(slow);
        Assert.Equal(detected, PresetAfterRestart());

        Play(fast);
        Assert.Equal(detected.HigherPreset, session.Get<IPresetPersistantStorage>().GetPreset());
        Play(slow);
        Assert.True(session.Get<PresetCorrector>().IsPresetChanged);
        Assert.Equal(detected, PresetAfterRestart());
        Play(slow);
        Play(good);
        Play(unmeasured);
        // The flag is false again after the rounds of 15 and 0, while the stored preset stays one
        // step below the detected one. The flag therefore does not tell whether the stored preset
        // differs from the detected one.
        Assert.False(session.Get<PresetCorrector>().IsPresetChanged);
        Assert.Equal(detected.LowerPreset, session.Get<IPresetPersistantStorage>().GetPreset());

        // From here on the player's own choice wins, so the slow round that follows must not
        // change what the restart applies.
        session.Get<IVideoGameSettings>().SetQualityPreset(3);
        Save(session);
        Play(slow);
        Assert.Equal("High", PresetAfterRestart().QualityLevel);

        QualityPreset PresetAfterRestart()
        {
            session.Start();
            // Core mode is entered before LastPreset is read, so the result is the preset applied
            // for a match.
            session.Get<IQualityManager>().SetCoreMode();
            return session.Get<QualitySetter>().LastPreset!;
        }

        void Play(float milliseconds)
        {
            session.Get<IQualityManager>().SetCoreMode();
            // Taken before the correction and compared after it: a round may change the preset
            // stored for the next start, but not the quality in use now.
            var applied = session.Get<QualitySetter>().LastPreset;
            session
                .Get<PresetCorrector>()
                .Correct(new RoundTechMetricAnalyticsData { Gpu = new() { P95 = milliseconds } });
            Assert.Equal(applied, session.Get<QualitySetter>().LastPreset);
        }
    }

    [Fact]
    public void The_settings_show_and_change_how_the_window_is()
    {
        var window = new FakeWindow
        {
            ScreenSize = (1920, 1200),
            ScreenSizes = [(1600, 900), (1280, 720)],
            FirstShape = new WindowShape(WindowMode.Borderless),
        };
        using var session = new Session(bind: services => services.Given<IGameWindow>(window));
        var video = session.Get<IVideoGameSettings>();
        // The window lists its sizes from large to small and without the screen's own 1920 x 1200.
        // The options must include that size and run from small to large, which makes it index 2.
        Assert.Equal([new(1280, 720), new(1600, 900), new(1920, 1200)], video.ResolutionOptions);
        Assert.Equal((PcWindowMode.Borderless, 2), Shown());
        Assert.False(window.Waits);

        video.SetSetting(GraphicsSettingType.Resolution, 0);
        // Picking a resolution while borderless also switches to fullscreen, since index 0 stands
        // for 1280 x 720 and not for the size of the screen.
        Assert.Equal(new WindowShape(WindowMode.Fullscreen, 1280, 720), window.Shape);
        Assert.Equal((PcWindowMode.Fullscreen, 0), Shown());

        video.SetSetting(GraphicsSettingType.WindowMode, (int)PcWindowMode.Window);
        // The expected shape is built from the mode alone, so the resolution picked for fullscreen
        // is not passed on to the window.
        Assert.Equal(new WindowShape(WindowMode.Window), window.Shape);

        window.Show(new WindowShape(WindowMode.Window, 1500, 800)); // by hand
        // 1500 x 800 is not among the options and is shown as index 1, which is 1600 x 900.
        Assert.Equal((PcWindowMode.Window, 1), Shown());

        ((IResetSettings)video).ResetSettings();
        // Reset returns to the mode of FirstShape, not to the last shape chosen, and shows the
        // screen's own size again.
        Assert.Equal((PcWindowMode.Borderless, 2), Shown());

        (PcWindowMode, int) Shown() =>
            (
                (PcWindowMode)video.GetSetting(GraphicsSettingType.WindowMode),
                video.GetSetting(GraphicsSettingType.Resolution)
            );
    }

    [Theory]
    [InlineData("-7")]
    [InlineData("999999")]
    [InlineData("NaN")]
    public void Whatever_is_stored_the_game_starts_with_values_that_work(string stored)
    {
        var window = new FakeWindow { ScreenSize = (1920, 1080) };
        using var session = new Session(bind: services =>
        {
            services.Given<IGameWindow>(window);
            services.Given(_render);
        });

        // Each store is made to write its keys, so that none is forgotten here.
        var keys = session.Get<IKeyRoutingVariableStorage>().OnSetVariable.Recorded();
        foreach (var store in session.Get<IResetSettings[]>())
            store.ResetSettings();
        session.Get<IVideoGameSettings>().SetQualityPreset(1);
        Save(session);
        // SetValue raises OnSetVariable again and so extends the recorded list, which is why the
        // loop runs over a copy.
        foreach (var (key, _) in keys.ToArray())
            session.Get<IKeyRoutingVariableStorage>().SetValue(key, stored);
        // The restart makes the stores read the bad text. The ranges below have to hold for a
        // negative number, a far too large one and NaN alike.
        session.Start();
        session.Get<IQualityManager>().SetCoreMode();

        Assert.InRange(_render.Scale, 0.5f, 1);
        Assert.InRange(session.Get<SoundMixer>()[SoundGroup.Music], 0, 1);
        Assert.InRange(session.Get<IKeyboardMouseInputActionsSettings>().GetMouseSensitivity(), 1, 100);
        Assert.InRange(session.Get<IGamepadInputActionsSettings>().GetGamepadSensitivity(), 0, 100);
        Assert.Equal(6, session.Get<IMobileGameSettings>().ControlsTransform.Count);
    }

    [Fact]
    public void The_automatic_scale_follows_slow_frames_down_and_never_up()
    {
        var scaler = new AutoRenderScale(_render, frameToAnalyze: 4, targetFps: 50);

        // At 50 fps a frame may take 20 ms. Frames of 10 ms keep the scale at 1 and frames of 40
        // ms bring it to 0.5; 25 ms leaves it there, and 200 ms takes it to 0.25. The order of the
        // inputs matters, because the scaler keeps its state from one entry to the next.
        Assert.Equal([1, 0.5f, 0.5f, 0.25f], new float[] { 10, 40, 25, 200 }.Select(ScaleAfter));

        float ScaleAfter(float milliseconds)
        {
            // Four ticks match frameToAnalyze, so the scale is read once a full set of frames has
            // been seen. A time is added before each tick, as the scaler works from GpuTimes.
            for (var frame = 0; frame < 4; frame++)
            {
                _render.GpuTimes.Add(milliseconds);
                scaler.Tick();
            }
            return _render.DynamicScale.X;
        }
    }

    [Fact]
    public void A_binding_keeps_its_other_processors_and_gets_back_what_was_authored()
    {
        using var session = new Session();
        var stick = session.Get<IGamepadInputActionsStorage>();

        stick.SetGamepadDeadzone(new(0.2f, 0.9f));
        stick.SetGamepadInvert(invertX: true, invertY: false);
        Assert.Equal(new(0.2f, 0.9f), stick.GetGamepadDeadzone());
        Assert.Equal((true, false), stick.GetGamepadInvert());
        // Nothing here sets the sensitivity, so 7 on both axes is the authored value, and it shows
        // that writing the deadzone and the inversion left the binding's other processor alone.
        Assert.Equal(new(7, 7), stick.GetGamepadSensitivity());

        stick.Reset();
        Assert.Equal(new(0.125f, 0.925f), stick.GetGamepadDeadzone());
        Assert.Equal((false, false), stick.GetGamepadInvert());
    }

    [Fact]
    public void A_stored_key_is_shown_in_place_of_the_bound_one()
    {
        using var session = new Session();
        var keyboard = session.Get<IKeyboardMouseInputActionsSettings>();
        InputActionType[] shown = [InputActionType.up, InputActionType.jump, InputActionType.drop];
        Assert.Equal(["w", "Space", "G"], shown.Select(keyboard.GetKeyboardKey));

        // The key is the number of the action followed by "kbd", and 4 is the number of jump.
        session.Get<IKeyRoutingVariableStorage>().SetValue("4kbd", "Enter");
        Assert.Equal("Enter", keyboard.GetKeyboardKey(InputActionType.jump));
    }

    /// <summary>Saves like the settings screen when it closes.</summary>
    static void Save(Session session)
    {
        foreach (var store in session.Get<ISavedSettings[]>())
            store.Save();
        // The storage comes last, so that values the stores put into it while saving are written
        // too.
        session.Get<IKeyRoutingVariableStorage>().Save();
    }

    /// <summary>
    /// The caller owns the session and has to dispose it.
    /// </summary>
    Session Drawn() => new(bind: services => services.Given(_render));

    /// <summary>
    /// A test may also call Show itself, which imitates a player who resizes the window.
    /// </summary>
    sealed class FakeWindow : IGameWindow
    {
        public (int Width, int Height) ScreenSize { get; set; }
        public IReadOnlyList<(int Width, int Height)> ScreenSizes { get; set; } = [];
        /// <summary>
        /// Setting it at construction also sets Shape, so the window opens in this shape. Later
        /// calls of Show change Shape alone, and this value stays available for a reset.
        /// </summary>
        public WindowShape FirstShape
        {
            get;
            init => Shape = field = value;
        }
        public WindowShape Shape { get; private set; }
        public bool Waits { get; private set; }

        public void Show(WindowShape shape) => Shape = shape;

        public void WaitForScreen(bool waits) => Waits = waits;
    }
}
