namespace Pexa.Meta.PresentationModels;

public interface IModuleSwitcher
{
    IObservable<IModule> OnModuleClose { get; }
    IReadOnlyReactiveProperty<IModule?> CurrentModule { get; }

    /// <summary>The module that was open before the current one. It is already closed.</summary>
    IReadOnlyReactiveProperty<IModule?> PreviousModule { get; }
    void SwitchModule(ModuleGetter intent, Action<ModuleGetter>? onSwitchAction = null);

    /// <summary>Creates the module in advance, hidden, so that switching to it is quick.</summary>
    void PrepareModule(ModuleGetter intent);
    void CloseCurrentModule();
}

public abstract class BaseModuleSwitcher : IModuleSwitcher, IDisposable
{
    readonly ReactiveEvent<IModule> _onModuleClose = new();

    public IObservable<IModule> OnModuleClose => _onModuleClose;
    public IReadOnlyReactiveProperty<IModule?> CurrentModule => Current;
    public IReadOnlyReactiveProperty<IModule?> PreviousModule => Previous;

    protected ReactiveProperty<IModule?> Current { get; } = new();
    protected ReactiveProperty<IModule?> Previous { get; } = new();

    /// <summary>Describes the last switch for the log.</summary>
    protected string LastSwitch =>
        $"[ModuleSwitcher] {(Previous.Value is { } previous ? $"From {previous.ModuleName} " : "")}To {Current.Value?.ModuleName}";

    public abstract void SwitchModule(ModuleGetter intent, Action<ModuleGetter>? onSwitchAction = null);

    public virtual void PrepareModule(ModuleGetter intent) { }

    public virtual void CloseCurrentModule() { }

    public virtual void Dispose()
    {
        Current.Dispose();
        Previous.Dispose();
    }

    protected void CloseCurrent()
    {
        if (Current.Value is not { } module)
            return;
        module.Close();
        _onModuleClose.Raise(module);
    }
}

/// <summary>Opens and closes modules during a match, such as the settings. It prepares nothing in advance.</summary>
public sealed class CoreModuleSwitcher : BaseModuleSwitcher
{
    public override void SwitchModule(ModuleGetter intent, Action<ModuleGetter>? onSwitchAction = null)
    {
        if (Current.Value?.ModuleName == intent.ModuleName)
            return;
        CloseCurrentModule();
        var module = intent.Getter();
        Current.Value = module;
        module.OnOpen();
        Log.Info(LastSwitch);
        onSwitchAction?.Invoke(intent);
    }

    public override void CloseCurrentModule()
    {
        Previous.Value = Current.Value;
        CloseCurrent();
        Current.Value = null;
    }
}
