namespace Pexa.Meta.Cheats;

/// <summary>A page that is brought up to date at once and then at a steady pace, for as long as it is shown.</summary>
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
