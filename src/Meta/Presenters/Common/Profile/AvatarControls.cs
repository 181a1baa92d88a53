/*
 * Draws a player's avatar at three levels. AvatarControl splits one avatar model into face and
 * frame, and the other two controls hand their avatar to it: one from a stream, so that it changes
 * while bound, the other once per pooled model, next to the nickname and labels.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class AvatarControl : BaseControl<IAvatarPresentationModel>
{
    public ProfileCustomizationControl? Face { get; set; }
    public ProfileCustomizationControl? Frame { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Face?.SetBinding(Model.AvatarSettings);
        Frame?.SetBinding(Model.FrameSettings);
    }
}

/// <summary>Shows the player's avatar, and follows the player's choice.</summary>
public sealed class ObservableAvatarControl : BaseControl<IObservableAvatar>
{
    public AvatarControl Avatar { get; set; } = null!;

    /// <summary>
    /// Each published avatar rebinds the same child, so the view itself keeps its model.
    /// </summary>
    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Model.Avatar.Subscribe(Avatar.SetBinding));
}

public sealed class AvatarWithNicknameControl : PoolableBaseControl<AvatarWithNicknamePresentationModel>
{
    public AvatarControl Avatar { get; set; } = null!;
    public PexaTextWrapper Nickname { get; set; } = null!;
    public ProfileCustomizationControl BottomDecor { get; set; } = null!;
    public LabelControl Place { get; set; } = null!;
    public LabelControl Score { get; set; } = null!;

    protected override void OnModelUpdate(AvatarWithNicknamePresentationModel model, CompositeDisposable modelBindings)
    {
        Avatar.SetBindingAndSetActive(model.Avatar);
        Nickname.SetFixedString(model.Nickname);
        // The decoration is drawn from the same frame settings that AvatarControl gives to its
        // Frame; without an avatar it gets null.
        BottomDecor.SetBindingAndSetActive(model.Avatar?.FrameSettings);
        Place.SetBindingAndSetActive(model.Place);
        Score.SetBindingAndSetActive(model.Score);
    }
}
