namespace Kestro.DevConsole;

/// <summary>Slows the game's time, until the scene ends.</summary>
public sealed class TimeScaleSlider : ConsoleTool
{
    /// <summary>In hundredths.</summary>
    const int STEP = 20;

    public Button Decrease { get; set; } = null!;
    public Button Increase { get; set; } = null!;
    public Slider Speed { get; set; } = null!;
    public Label Value { get; set; } = null!;

    static GameHost Host => GameHost.Current!;

    /// <summary>A server would not wait.</summary>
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

    /// <summary>To the next multiple of the step.</summary>
    void Step(bool up)
    {
        var now = (int)(Host.TimeScale * 100);
        var rest = now % STEP;
        var lower = rest < 1 ? now - STEP : now - rest;
        Speed.Value = (up ? now - rest + STEP : lower) / 100f;
    }
}
