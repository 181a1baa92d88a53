using Kestro.UIBlocker;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>
/// The side menu with the buttons of the modules, and two buttons that switch to the module above or below.
/// </summary>
public sealed class SideMenuControl : BaseControl<ISideMenuPresentationModel>
{
    IUIBlockerDataQueue _blockerDataQueue = null!;
    IMetaNavigator _metaNavigator = null!;
    UIBlockData? _blockData;
    bool _blocked;

    public SideMenuCollectionControl Modules { get; set; } = null!;
    public Button Up { get; set; } = null!;
    public Button Down { get; set; } = null!;

    public void SetDependency(IUIBlockerDataQueue blockerDataQueue, IMetaNavigator metaNavigator)
    {
        _blockerDataQueue = blockerDataQueue;
        _metaNavigator = metaNavigator;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Modules.SetBinding(Model.ModulesCollection);
        modelBindings.Add(Up.Clicked.Subscribe(_ => Model.GoToModuleUp()));
        modelBindings.Add(Down.Clicked.Subscribe(_ => Model.GoToModuleDown()));
        modelBindings.Add(_metaNavigator.QuickSwitchModuleProcess.Subscribe(SetBlocked));
        // A menu that is hidden while modules are switched isn't told when that ends.
        modelBindings.Add(Disposable.Create(() => SetBlocked(false)));
    }

    void SetBlocked(bool blocked)
    {
        if (blocked == _blocked)
            return;
        _blocked = blocked;
        _blockData ??= new UIBlockerBuilder()
            .BlockAll()
            .AddToUnblocked([Up.Object, Down.Object])
            .Build("Quick switch module");
        if (blocked)
            _blockerDataQueue.Enqueue(_blockData, UIBlockQueuePriority.ModuleAnimation);
        else
            _blockerDataQueue.Dequeue(_blockData);
    }
}
