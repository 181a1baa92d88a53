using Pexa.Meta.Presenters;

namespace Pexa.Meta.Gallery;

/// <summary>
/// Shows the controls of the menus, bound to real models. Each page has a tab and a background colour of its own.
/// </summary>
sealed class KitGallery : UIElementBase
{
    public Ground Ground { get; set; } = null!;
    public TabCollectionControl TabBar { get; set; } = null!;
    public SceneObject[] Pages { get; set; } = [];
    public Color[] Grounds { get; set; } = [];

    protected override void OnStart()
    {
        var tabs = new TabCollectionModel([
            .. Pages.Select(page => new TabElementControlModel(page.Name, label: LabelModel.Literal(page.Name))),
        ]);
        tabs.SelectVirtual(0);
        TabBar.SetBinding(tabs);
        OnDestroyDisposables.Add(tabs.ObserveSelectedTab.Subscribe(Show));
        OnDestroyDisposables.Add(tabs);
    }

    void Show(int index)
    {
        foreach (var page in Pages)
            page.Active = page == Pages[index];
        Ground.SetColor(Grounds[index]);
    }
}
