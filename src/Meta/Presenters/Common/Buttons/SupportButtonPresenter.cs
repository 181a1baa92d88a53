using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.Presenters.Common;

public sealed class SupportButtonPresenter : UIElementBase
{
    IUserSupport _userSupport = null!;

    public Button Button { get; set; } = null!;

    public void SetDependency(IUserSupport userSupport) => _userSupport = userSupport;

    protected override void OnEnabled() =>
        OnDisableDisposables.Add(Button.Clicked.Subscribe(_ => _userSupport.ShowFaq()));
}
