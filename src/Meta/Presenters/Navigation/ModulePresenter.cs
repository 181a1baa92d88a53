using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>
/// Base of the views of modules. A view is opened once and destroyed when it closes; the next visit creates a new
/// one.
/// </summary>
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
        // Without this, a player who hammers a key on the way to the lobby would start a match there.
        UserInterface.Of(Stage.Picture).PressGuard.OnGone();
    }

    public virtual void Close()
    {
        if (WindowAnimator is { IsRunning: true })
            WindowAnimator.AnimateClose(Object.Destroy);
        else
            Object.Destroy();
    }

    protected virtual ILabelModel CreateLabelModel() => LabelModel.Alias(ModuleName.ToString());

    /// <summary>Binds the controls. Subscriptions must be added to <c>OnDestroyDisposables</c>.</summary>
    protected abstract void OnModuleStart();
}

/// <summary>Base of modules that cover the top bar, and therefore need a back button of their own.</summary>
public abstract class FullscreenModulePresenter<T> : ModulePresenter
    where T : class, IBaseFullscreenModuleModel
{
    public Button Back { get; set; } = null!;

    protected T Model { get; set; } = null!;

    protected override void OnModuleStart() => OnDestroyDisposables.Add(Back.Clicked.Subscribe(_ => OnBackClick()));

    protected virtual void OnBackClick() => Model.Back();
}
