using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>The top of a module's view. It is opened once and destroyed when it closes; the next visit makes a new
/// one.</summary>
public abstract class ModulePresenter : UIElementBase, IModule
{
    public WindowAnimator? WindowAnimator { get; set; }

    public abstract ModuleName ModuleName { get; }
    public virtual bool IsFullScreen => ModuleContainers.IsFullScreen(ModuleName);
    public virtual ModuleVisualData VisualData => ModuleVisualData.StateSwitcher(ModuleName.ToString());
    public ILabelModel ModuleNameLabel => field ??= CreateLabelModel();

    public virtual void Hide() => Object.Active = false;

    public virtual void OnOpen()
    {
        Object.Active = true;
        WindowAnimator?.AnimateOpen();
        OnModuleStart();
    }

    public virtual void Close()
    {
        if (WindowAnimator is { IsRunning: true })
            WindowAnimator.AnimateClose(Object.Destroy);
        else
            Object.Destroy();
    }

    protected virtual ILabelModel CreateLabelModel() => LabelModel.Alias(ModuleName.ToString());

    /// <summary>Bind the controls here. What is subscribed belongs in <c>OnDestroyDisposables</c>.</summary>
    protected abstract void OnModuleStart();
}

/// <summary>A module that covers the top bar, and so has a way back of its own.</summary>
public abstract class FullscreenModulePresenter<T> : ModulePresenter
    where T : class, IBaseFullscreenModuleModel
{
    public Button Back { get; set; } = null!;

    protected T Model { get; set; } = null!;

    protected override void OnModuleStart() => OnDestroyDisposables.Add(Back.Clicked.Subscribe(_ => OnBackClick()));

    protected virtual void OnBackClick() => Model.Back();
}
