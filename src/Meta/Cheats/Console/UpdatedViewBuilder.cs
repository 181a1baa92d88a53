namespace Pexa.Meta.Cheats;

/// <summary>A page of the console that is updated when it is opened, and then at regular intervals while it is
/// shown.</summary>
public class UpdatedViewBuilder(string title, TimeSpan updateThrottle) : ViewBuilder(title)
{
    IDisposable? _disposable;

    public override void OnPrepareToShow()
    {
        _disposable = Streams
            .Every((float)updateThrottle.TotalSeconds, unscaled: true)
            .Subscribe(_ =>
            {
                UpdateView();
                Rebuild();
            });
        UpdateView();
    }

    public override void OnPrepareToHide() => _disposable?.Dispose();

    protected virtual void UpdateView() { }
}
