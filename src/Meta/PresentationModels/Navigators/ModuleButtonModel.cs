/*
 * Holds what the view needs to draw one menu button and reports its clicks. Click only raises the
 * module's name, and the look changes only through SetState, so whoever owns the buttons keeps
 * their states consistent.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

/// <summary>A button of the side menu.</summary>
public interface IModuleButtonModel : IPoolablePresentationModel
{
    ModuleName ModuleName { get; }
    IReadOnlyReactiveProperty<ModuleButtonModel.VisualState> StateProperty { get; }
    /// <summary>
    /// Carries the module's name, so that one handler can serve several buttons.
    /// </summary>
    IObservable<ModuleName> ClickObservable { get; }
    string IconPath { get; }
    void Click();
    void SetState(ModuleButtonModel.VisualState state);
    ModuleButtonIconState IconState { get; }
    IObservable<BadgeNotificationModel> Badge { get; }
}

public sealed class ModuleButtonModel(
    ModuleName moduleName,
    string iconPath,
    ModuleButtonIconState iconState = ModuleButtonIconState.Common,
    IBaseNotificator? badge = null
) : IModuleButtonModel, IDisposable
{
    /// <summary>
    /// A button starts out unselected, until its owner calls SetState.
    /// </summary>
    readonly ReactiveProperty<VisualState> _state = new(VisualState.Active);
    readonly ReactiveEvent<ModuleName> _click = new();

    public enum VisualState
    {
        Active,
        Lock,
        Selected,
    }

    public PoolableComponentType Type => PoolableComponentType.ModuleButton;
    public ModuleName ModuleName => moduleName;
    public IReadOnlyReactiveProperty<VisualState> StateProperty => _state;
    public IObservable<ModuleName> ClickObservable => _click;
    public string IconPath => iconPath;
    public ModuleButtonIconState IconState => iconState;
    /// <summary>
    /// A button without a notificator still gives its observers one value, the inactive badge, so
    /// they needn't handle null.
    /// </summary>
    public IObservable<BadgeNotificationModel> Badge =>
        badge?.Model ?? Observable.Return(BadgeNotificationModel.Inactive);

    public void Click() => _click.Raise(moduleName);

    public void SetState(VisualState state) => _state.Value = state;

    public void Dispose()
    {
        // Completing the stream tells click subscribers that nothing more will come.
        _click.Complete();
        _state.Dispose();
    }
}
