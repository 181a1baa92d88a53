using Kestro.UI;

namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>A talk: a speaker or two, and a text that a click anywhere moves on.</summary>
public sealed class TutorialDialogControl : BaseDialogControl<TutorialDialogData>
{
    public Graphic Tint { get; set; } = null!;
    public ExtendedImage Left { get; set; } = null!;
    public ExtendedImage Right { get; set; } = null!;
    public LabelControl Text { get; set; } = null!;
    public ButtonControl Skip { get; set; } = null!;
    public ButtonControl ClickZone { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(DialogModel.CurrentStepData.Where(step => step != null).Subscribe(step => Show(step!)));
    }

    void Show(TutorialDialogData.StepData step)
    {
        ShowSpeaker(Left, step.LeftSprite);
        ShowSpeaker(Right, step.RightSprite);
        Text.SetBinding(step.TextModel);
        // The visible button is bound last, and so has the key.
        ClickZone.SetBindingAndSetActive(step.SkipButtonModel);
        Skip.SetBindingAndSetActive(step.SkipButtonModel);
        if (step.BackgroundColor != null)
            Tint.Color = ColorUtils.FromHtmlString(step.BackgroundColor);
    }

    /// <summary>The holder of the picture is switched on anew, so that a speaker hops with each line.</summary>
    static void ShowSpeaker(ExtendedImage image, TutorialDialogData.SpriteData? speaker)
    {
        var holder = image.Object.Parent!;
        holder.Active = false;
        if (speaker == null)
            return;
        image.ResetScale();
        image.LoadSpriteByPathOrDisable(speaker.Path);
        if (speaker.FlipX)
            image.FlipX();
        holder.Active = true;
    }
}
