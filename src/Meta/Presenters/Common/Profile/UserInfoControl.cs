namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows the player's id, which they can read out or share when they ask for help.</summary>
public sealed class UserInfoControl : BaseControl<IUserInfoPresentationModel>
{
    public LabelControl Title { get; set; } = null!;
    public Button? Share { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.UserInfoLabel.Subscribe(Title.SetBindingAndSetActive));
        if (Share == null)
            return;
        modelBindings.Add(Model.UserInfoLabel.Subscribe(label => Share.Object.Active = label != null));
        modelBindings.Add(Share.Clicked.Subscribe(_ => Model.ShareCode()));
    }
}
