/*
 * Subscribes in OnAwake to three signals of the provider, for the picture, the colour and the
 * reset, and keeps them until the view is destroyed. SetDependency must therefore run before
 * OnAwake.
 */
namespace Pexa.Meta.Presenters.Widgets;

/// <summary>Lets a module with its own theme show a picture behind the menus, and colour the side menu.</summary>
public sealed class CustomMainMenuWidget : UIElementBase
{
    ICustomMainMenuProvider _provider = null!;

    public ExtendedImage CustomBackground { get; set; } = null!;
    public Graphic SideMenuBackground { get; set; } = null!;
    public Graphic SideArrow { get; set; } = null!;

    public void SetDependency(ICustomMainMenuProvider customBackgroundProvider) => _provider = customBackgroundProvider;

    protected override void OnAwake()
    {
        OnDestroyDisposables.Add(
            _provider.OnShowCustomBackground.Subscribe(CustomBackground.LoadSpriteByPathAndActive)
        );
        // The chained assignment gives the panel and its arrow the same colour.
        OnDestroyDisposables.Add(
            _provider.OnSetCustomSideMenu.Subscribe(color => SideMenuBackground.Color = SideArrow.Color = color)
        );
        // Both colours are read once, so a reset restores these values however many colours were
        // set in between.
        var sideMenuColor = SideMenuBackground.Color;
        var arrowColor = SideArrow.Color;
        OnDestroyDisposables.Add(
            _provider.OnReset.Subscribe(_ =>
            {
                CustomBackground.Object.Active = false;
                SideMenuBackground.Color = sideMenuColor;
                SideArrow.Color = arrowColor;
            })
        );
    }
}
