namespace Pexa.Meta.PresentationModels;

/// <summary>How a screen with a theme of its own colours the main menu around it.</summary>
public interface ICustomMainMenuProvider
{
    /// <summary>Paths of sprites.</summary>
    IObservable<string> OnShowCustomBackground { get; }
    void ShowCustomBackground(string image);
    IObservable<Color> OnSetCustomSideMenu { get; }
    void SetCustomSideMenu(Color color);
    IObservable<Unit> OnReset { get; }

    /// <summary>For the screen, when it is left.</summary>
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
