/*
 * Fills three collections when the page starts: a long recycling list of generated rows, a short
 * plain list under a separator, and a rail of module buttons. Both lists take their rows from Row,
 * which derives everything from the index, so equal indices look the same in both. SetDependency
 * must run before OnStart, because the long list needs the size provider and ButtonOf reads the
 * module configuration. The rail keeps its selection only in the states of its button models,
 * which Choose rewrites on each click.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Gallery;

/// <summary>
/// Shows a list of ten thousand rows that needs only a handful of cells, and beside it two short lists.
/// </summary>
sealed class ListsPage : UIElementBase
{
    const int Rows = 10_000;
    static readonly string[] Names =
    [
        "Captain Wobble",
        "Noodle",
        "<b>Bold</b>",
        "ねこまる",
        "Miss Marzipan",
        "Толстый кот",
        "Pickles",
    ];
    static readonly string[] Faces = ["icons/heart", "icons/star", "icons/bolt", "icons/gift", "icons/trophy"];

    /// <summary>
    /// HashSet.Add returns true only for a cell not met before, so this set serves as both the
    /// filter and the number shown in Count.
    /// </summary>
    readonly HashSet<ListCell> _cellsSeen = [];
    IItemSizeProvider _sizes = null!;
    MetaModuleVisualConfig _modules = null!;

    public RecycleCollectionControl Long { get; set; } = null!;
    public CommonCollectionControl Short { get; set; } = null!;
    public CommonCollectionControl Rail { get; set; } = null!;
    public ButtonControl Top { get; set; } = null!;
    public ButtonControl Bottom { get; set; } = null!;
    public Label Count { get; set; } = null!;

    public void SetDependency(IItemSizeProvider sizes, MetaModuleVisualConfig modules)
    {
        _sizes = sizes;
        _modules = modules;
    }

    protected override void OnStart()
    {
        var rows = new RecycleCollectionPresentationModel(
            [.. Enumerable.Range(0, Rows).Select(Row)],
            keepPosition: true,
            _sizes
        );
        // Subscribed before the list is bound, so that a cell which becomes visible during the
        // binding is counted too.
        OnDestroyDisposables.Add(
            Long.List.CellVisibilityChanged.Where(_cellsSeen.Add)
                .Subscribe(_ => Count.Text = $"{_cellsSeen.Count} cells")
        );
        Long.SetBinding(rows);
        Top.SetBinding(GalleryButton.Named("First", () => Long.FocusOnItem(0)));
        Bottom.SetBinding(GalleryButton.Named("Last", () => rows.FocusItem(Rows - 1)));
        Short.SetBinding(
            new CommonCollectionModel([
                new ScrollSeparatorPresentationModel(LabelModel.Literal("Winners")),
                Row(0),
                Row(1),
                Row(2),
            ])
        );

        ModuleButtonModel[] buttons =
        [
            .. new[] { ModuleName.Lobby, ModuleName.Customization, ModuleName.Shop, ModuleName.Story }.Select(ButtonOf),
        ];
        // The last button is left out here and in Choose; otherwise choosing another module would
        // overwrite its Lock state with Active.
        foreach (var button in buttons[..^1])
            button.ClickObservable.Subscribe(_ => Choose(button));
        buttons[^1].SetState(ModuleButtonModel.VisualState.Lock);
        Choose(buttons[0]);
        Rail.SetBinding(new CommonCollectionModel(buttons));

        void Choose(ModuleButtonModel chosen)
        {
            foreach (var button in buttons[..^1])
                button.SetState(
                    button == chosen ? ModuleButtonModel.VisualState.Selected : ModuleButtonModel.VisualState.Active
                );
        }
    }

    /// <summary>
    /// Index 0 gives the first face and name, place 1 and 10000 * 70 + 5 = 700005 points. Index
    /// 9999 gives face 4, name 3, place 10000 and 75 points, so points fall as places rise.
    /// </summary>
    static AvatarWithNicknamePresentationModel Row(int index)
    {
        var face = new ProfileCustomization(null, null, Faces[index % Faces.Length], null, null, null);
        return new(
            new AvatarPresentationModel(face, face with { Image = null }),
            Names[index % Names.Length],
            index + 1,
            (Rows - index) * 70 + 5
        );
    }

    ModuleButtonModel ButtonOf(ModuleName module)
    {
        var visual = _modules.GetVisualSettings(module)!;
        return new ModuleButtonModel(module, visual.IconPath, visual.IconState);
    }
}
