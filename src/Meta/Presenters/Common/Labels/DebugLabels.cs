/*
 * Labels for testers: a clock that is redrawn on a timer, and an id that is hidden outside
 * development builds.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows the time of day with milliseconds, for comparing recordings.</summary>
public sealed class CurrentTimePresenter : UIElementBase
{
    const float UPDATE_INTERVAL = 0.1f;

    public PexaTextWrapper Label { get; set; } = null!;

    /// <summary>
    /// The subscription lasts only while the label is enabled, so a hidden clock does no work.
    /// </summary>
    protected override void OnEnabled() =>
        OnDisableDisposables.Add(Streams.Every(UPDATE_INTERVAL).Subscribe(_ => ShowTime()));

    void ShowTime()
    {
        // Exactly the length of the format, 2+1+2+1+2+1+3 = 12. A longer format needs a larger
        // buffer, or TryFormat fails.
        Span<char> text = stackalloc char[12];
        DateTime.Now.TryFormat(text, out _, "HH:mm:ss:fff", CultureInfo.InvariantCulture);
        Label.SetFixedString(text);
    }
}

/// <summary>Shows an id, in development builds only.</summary>
public sealed class DebugInfoControl : BaseControl<int>
{
    public PexaTextWrapper? DebugLabel { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        DebugLabel?.Object.Active = AppState.IsDevelopment;
        if (AppState.IsDevelopment)
            DebugLabel?.Text = $"id: {Model}";
    }
}
