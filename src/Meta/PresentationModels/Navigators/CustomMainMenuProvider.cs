namespace Pexa.Meta.PresentationModels;

/// <summary>How a screen with a theme of its own colours the main menu around it.</summary>
public interface ICustomMainMenuProvider
{
    /// <summary>Paths of sprites.</summary>
    IObservable<string> OnShowCustomBackground { get; }
    void ShowCustomBackground(string image);
    IObservable<Color> OnSetCustomSideMenu { get; }
    void SetCustomSideMenu(Color color);
}

public sealed class CustomMainMenuProvider : ICustomMainMenuProvider
{
    readonly ReactiveEvent<string> _onShowCustomBackground = new();
    readonly ReactiveEvent<Color> _onSetCustomSideMenu = new();

    public IObservable<string> OnShowCustomBackground => _onShowCustomBackground;
    public IObservable<Color> OnSetCustomSideMenu => _onSetCustomSideMenu;

    public void ShowCustomBackground(string image) => _onShowCustomBackground.Raise(image);

    public void SetCustomSideMenu(Color color) => _onSetCustomSideMenu.Raise(color);
}
