/*
 * Supplies two cells of the roadmap's strip: one binds a progress bar and keeps a marker at its
 * current progress, and the other shows nothing.
 */
namespace Pexa.Meta.Presenters.Roadmap;

/// <summary>The part of the roadmap's progress bar between two ranks.</summary>
public sealed class RoadmapScrollProgressBarControl : PoolableBaseControl<RoadmapScrollProgressBarPresentationModel>
{
    public ProgressBarControl Bar { get; set; } = null!;
    public RectTransform Marker { get; set; } = null!;

    protected override void OnModelUpdate(
        RoadmapScrollProgressBarPresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        var bar = model.ProgressBarModel;
        Bar.SetBinding(bar);
        Marker.Object.Active = model.ShowMarkerIcon;
        // Turns the progress into a share of the bar's range. From 100 to 300, a value of 300
        // gives 1, and 350 is clamped to 1 as well, so the marker can't leave the bar. Giving both
        // anchors the same point moves the marker without stretching it.
        modelBindings.Add(
            bar.CurrentProgress()
                .Select(value => Math.Clamp((value - bar.MinValue) / (bar.MaxValue - bar.MinValue), 0, 1))
                .Subscribe(share => Marker.AnchorMin = Marker.AnchorMax = new Vector2(share, 0.5f))
        );
    }
}

/// <summary>An empty cell that only takes up room.</summary>
public sealed class RoadmapSeparatorControl : PoolableBaseControl<RoadmapSeparatorPresentationModel>
{
    protected override void OnModelUpdate(
        RoadmapSeparatorPresentationModel model,
        CompositeDisposable modelBindings
    ) { }
}
