using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows the current loading screen above all scenes, and blocks what is behind it.</summary>
public sealed class PreloaderHolder : UIElementBase, IInitializable
{
    public const string BLOCK_REASON = "Prelaoder";

    /// <summary>Seconds for which the chosen map is shown in front of the loading screen that follows, and in which it
    /// fades.</summary>
    const float MapSeconds = 0.9f,
        MapFadeSeconds = 0.3f;

    /// <summary>A loading screen that isn't needed any more hides one more picture, as the first of the whole world takes
    /// longest.</summary>
    const float OnePicture = 0.001f;

    IPreloaderProvider _preloaderProvider = null!;
    IFactory<PreloaderControl> _preloaderFactory = null!;
    IFactory<SelectLevelPreloaderControl> _levelSelectPreloaderFactory = null!;
    IUIBlockerDataQueue _uiBlocker = null!;
    SceneObject? _preloader;

    /// <summary>The loading screen before the current one, until it is destroyed.</summary>
    SceneObject? _last;
    Tween? _fade;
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
        Stage.Picture.OpensNext = _preloader != null && model == null;
        if (_preloader != null)
            RemovePreloader();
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
        _preloader.SiblingIndex = 0; // behind the last one
        view.SetBinding(model);

        if (_last is not { IsDestroyed: false })
            return;
        if (_last.Get<SelectLevelPreloaderControl>() is { } maps)
        {
            // A plain loading screen may interrupt the choice of a map, and be gone in a moment. So the chosen map stays
            // until then.
            maps.ShowSelectedMap();
            _fade?.Kill();
            Remove(_last, MapFadeSeconds, MapSeconds);
        }
        else if (view is PreloaderControl)
        {
            // Two plain loading screens look alike.
            _fade?.Kill();
            _last.Destroy();
        }
    }

    void RemovePreloader()
    {
        if (_last is { IsDestroyed: false })
            Remove(_last);
        Remove(_preloader!);
        _last = _preloader;
        _preloader = null;
    }

    /// <summary>Removes a loading screen from what follows it, which can be used at once.</summary>
    void Remove(SceneObject preloader, float fadeSeconds = OnePicture, float delay = 0)
    {
        var group = preloader.Get<CanvasGroup>() ?? preloader.Add<CanvasGroup>();
        group.BlocksPointer = false;
        _fade = group.FadeTo(0, fadeSeconds).Unscaled().OnComplete(preloader.Destroy);
        _fade.Delay = delay;
    }

    void Unblock()
    {
        if (_block != null)
            _uiBlocker.Dequeue(_block);
        _block = null;
    }
}
