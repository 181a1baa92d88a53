using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Assets;
using Pexa.Meta.Platform.Common;

namespace Pexa.Meta.PresentationModels;

/// <summary>Is notified whenever a module has opened. The tutorial uses it.</summary>
public interface IOpenModuleListener
{
    void SetModule(ModuleName? name);
}

/// <summary>
/// Switches between the modules of the menus. To spread the work, a prepared module's template is loaded in one frame
/// and the module is created in the next.
/// </summary>
public sealed class ModuleSwitcher(
    MemoryLogBuilder memoryLog,
    IMediator mediator,
    IModulesPreloader preloader,
    MetaModulesConfig config,
    IEnumerable<IOpenModuleListener> listeners
) : BaseModuleSwitcher
{
    readonly SerialDisposable _preload = new();
    IModule? _prepared;
    bool _isSwitching;

    public override void PrepareModule(ModuleGetter intent)
    {
        if (IsBusy())
            return;
        preloader.PreloadLoadModule(config.GetPathByType(intent.ModuleName));
        _preload.Disposable = Streams.NextFrame().Subscribe(_ => PrepareNextModule(intent));
    }

    public override void SwitchModule(ModuleGetter intent, Action<ModuleGetter>? onSwitchAction = null)
    {
        if (IsBusy())
            return;
        _isSwitching = true;
        try
        {
            Swap(intent);
        }
        finally
        {
            _isSwitching = false;
        }
        foreach (var listener in listeners)
            listener.SetModule(intent.ModuleName);
        onSwitchAction?.Invoke(intent);
    }

    public override void Dispose()
    {
        base.Dispose();
        _preload.Dispose();
    }

    bool IsBusy()
    {
        if (_isSwitching)
            Log.Warning("Attempting to switch a module when the current switching is not completed.");
        return _isSwitching;
    }

    /// <summary>
    /// Replaces the current module. The next one is created first, so that the player keeps the current one if that
    /// fails.
    /// </summary>
    void Swap(ModuleGetter intent)
    {
        if (_prepared?.ModuleName != intent.ModuleName)
        {
            DropPrepared();
            preloader.PreloadLoadModule(config.GetPathByType(intent.ModuleName));
            PrepareNextModule(intent);
        }
        var next = _prepared!;
        _prepared = null;
        CloseCurrent();
        Previous.Value = Current.Value;
        Current.Value = next;
        next.OnOpen();
        Log.Info($"{LastSwitch}. {memoryLog.BuildManaged()}");
        mediator.Dispatch(new CrashlyticsCommand.SetCustomKey("Module", next.ModuleName.ToString()));
    }

    void PrepareNextModule(ModuleGetter intent)
    {
        _preload.Disposable = null;
        if (_prepared != null)
            Log.Error($"Already exist prepared module {_prepared.ModuleName}");
        DropPrepared();
        _prepared = intent.Getter();
        _prepared.Hide();
    }

    void DropPrepared()
    {
        _prepared?.Close();
        _prepared = null;
    }
}
