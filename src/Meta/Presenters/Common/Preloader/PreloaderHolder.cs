using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows the current loading screen above all scenes, and blocks what is behind it.</summary>
public sealed class PreloaderHolder : UIElementBase, IInitializable
{
    public const string BLOCK_REASON = "Prelaoder";

    IPreloaderProvider _preloaderProvider = null!;
    IFactory<PreloaderControl> _preloaderFactory = null!;
    IFactory<SelectLevelPreloaderControl> _levelSelectPreloaderFactory = null!;
    IUIBlockerDataQueue _uiBlocker = null!;
    SceneObject? _preloader;
    UIBlockData? _block;

    public void SetDependency(
        IPreloaderProvider preloaderProvider,
        IFactory<PreloaderControl> preloaderFactory,
        IFactory<SelectLevelPreloaderControl> levelSelectPreloaderFactory,
        IUIBlockerDataQueue uiBlocker
    )
    {
        _preloaderProvider = preloaderProvider;
        _preloaderFactory = preloaderFactory;
        _levelSelectPreloaderFactory = levelSelectPreloaderFactory;
        _uiBlocker = uiBlocker;
    }

    public void Initialize() =>
        OnDestroyDisposables.Add(_preloaderProvider.CurrentPreloader.Subscribe(SetBindingPreloader));

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Unblock();
    }

    void SetBindingPreloader(IPreloaderPresentationModel? model)
    {
        Unblock();
        UserInterface.Of(Stage.Picture).PressGuard.OnGone();
        _preloader?.Destroy();
        _preloader = null;
        if (model == null)
            return;

        if (model is IBasicPreloaderPresentationModel basic)
            Show(_preloaderFactory.Create(), basic);
        else if (model is ISelectLevelPreloaderPresentationModel levels)
            Show(_levelSelectPreloaderFactory.Create(), levels);
        else
            Log.Error($"[Preloader] Not supported preloader type: {model.GetType().Name}");

        _block = new UIBlockerBuilder().BlockAll().KeepOpen(Object).Build(BLOCK_REASON);
        _uiBlocker.Enqueue(_block, UIBlockQueuePriority.Preloader);
    }

    void Show<T>(BaseControl<T> view, T model)
    {
        _preloader = view.Object;
        _preloader.SetParent(Object);
        view.SetBinding(model);
    }

    void Unblock()
    {
        if (_block != null)
            _uiBlocker.Dequeue(_block);
        _block = null;
    }
}
