namespace Pexa.Meta.Presenters.Roadmap;

/// <summary>
/// Background of the roadmap, with a picture for each rank. A picture begins behind the middle of the rank's cell. As
/// that cell scrolls in, its picture slides over the one before.
/// </summary>
public sealed class RoadmapBackgroundControl : BaseControl<RoadmapBackgroundModel>
{
    int? _shownIndex;

    public ExtendedImage Still { get; set; } = null!;
    public ExtendedImage Sliding { get; set; } = null!;
    public RecyclingList Track { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        _shownIndex = null;
        if (Model.Indexes.Count == 0)
            return;

        modelBindings.Add(Track.Scrolled.Subscribe(_ => OnScroll()));
        OnScroll();
    }

    void OnScroll()
    {
        var region = Model.Indexes.Count - 1;
        while (region > 0 && EdgeOf(region) > Track.ViewportLength)
            region--;

        var edge = region == 0 ? 0 : Math.Max(0, EdgeOf(region));
        Sliding.Rect.AnchoredPosition = Sliding.Rect.AnchoredPosition with { X = edge };
        Still.Enabled = edge > 0;
        if (region == _shownIndex)
            return;

        _shownIndex = region;
        Sliding.LoadSpriteByPath(BackgroundOf(region));
        Still.LoadSpriteByPath(BackgroundOf(Math.Max(0, region - 1)));
    }

    string BackgroundOf(int region) => Model.IndexesAndBackgrounds[Model.Indexes[region]];

    /// <summary>Distance from the left edge of the viewport to the beginning of a rank's picture.</summary>
    float EdgeOf(int region)
    {
        var index = Model.Indexes[region];
        return (Track.PositionOf(index) + Track.PositionOf(index, after: true)) / 2 - Track.ScrollPosition;
    }
}
