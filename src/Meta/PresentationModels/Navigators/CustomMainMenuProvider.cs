namespace Pexa.Meta.PresentationModels;

/// <summary>Lets a screen with a theme of its own change the background and the side menu's colour.</summary>
public interface ICustomMainMenuProvider
{
    /// <summary>The path of the background sprite to show.</summary>
    IObservable<string> OnShowCustomBackground { get; }
    void ShowCustomBackground(string image);
    IObservable<Color> OnSetCustomSideMenu { get; }
    void SetCustomSideMenu(Color color);
    IObservable<Unit> OnReset { get; }

    /// <summary>Restores the normal colours. A screen calls it when it closes.</summary>
    void Reset();
}

public sealed class CustomMainMenuProvider : ICustomMainMenuProvider
{
    readonly ReactiveEvent<string> _onShowCustomBackground = new();
    readonly ReactiveEvent<Color> _onSetCustomSideMenu = new();
    readonly ReactiveEvent<Unit> _onReset = new();

    public IObservable<string> OnShowCustomBackground => _onShowCustomBackground;
    public IObservable<Color> OnSetCustomSideMenu => _onSetCustomSideMenu;
    public IObservable<Unit> OnReset => _onReset;

    public void ShowCustomBackground(string image) => _onShowCustomBackground.Raise(image);

    public void SetCustomSideMenu(Color color) => _onSetCustomSideMenu.Raise(color);

    public void Reset() => _onReset.Raise();
}
