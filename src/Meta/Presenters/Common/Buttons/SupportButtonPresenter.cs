/*
 * Opens the support FAQ on click, or hides its object if no IUserSupport is set by the time it is
 * enabled, so SetDependency must come first.
 */
using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.Presenters.Common;

public sealed class SupportButtonPresenter : UIElementBase
{
    IUserSupport? _userSupport;

    public Button Button { get; set; } = null!;

    public void SetDependency(IUserSupport? userSupport = null) => _userSupport = userSupport;

    protected override void OnEnabled()
    {
        if (_userSupport == null)
            Object.Active = false;
        else
            OnDisableDisposables.Add(Button.Clicked.Subscribe(_ => _userSupport.ShowFaq()));
    }
}
