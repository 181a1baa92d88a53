namespace Kestro.DevConsole;

/// <summary>Slows down the game's time until the scene ends.</summary>
public sealed class TimeScaleSlider : ConsoleTool
{
    /// <summary>Step of the buttons, in hundredths of normal speed.</summary>
    const int STEP = 20;

    public Button Decrease { get; set; } = null!;
    public Button Increase { get; set; } = null!;
    public Slider Speed { get; set; } = null!;
    public Label Value { get; set; } = null!;

    static GameHost Host => GameHost.Current!;

    /// <summary>The tool is not available in matches on a server, because the server's time can't be slowed
    /// down.</summary>
    public override bool IsAvailable(bool isPvp) => !isPvp;

    public override void OnToolSetUp(KestroConsole console)
    {
        console.AddToolButton("TIME", isOn => Object.Active = isOn);
        console.AddToolObject(Object);
        Object.SetParent(console.ToolShelf);
        Object.SiblingIndex = 0;
    }

    protected override void OnAwake()
    {
        Speed.Value = Host.TimeScale;
        SetTimeScale(Speed.Value);
        Speed.Changed.Subscribe(SetTimeScale);
        Decrease.Clicked.Subscribe(_ => Step(up: false));
        Increase.Clicked.Subscribe(_ => Step(up: true));
    }

    protected override void OnDestroyed() => GameHost.Current?.TimeScale = 1;

    void SetTimeScale(float scale)
    {
        Host.TimeScale = scale;
        Value.Text = Math.Clamp(scale, 0, 1).ToString("#.##", CultureInfo.InvariantCulture);
    }

    /// <summary>Changes the speed to the next multiple of <see cref="STEP"/>.</summary>
    void Step(bool up)
    {
        var current = (int)(Host.TimeScale * 100);
        var remainder = current % STEP;
        var lower = remainder < 1 ? current - STEP : current - remainder;
        Speed.Value = (up ? current - remainder + STEP : lower) / 100f;
    }
}
