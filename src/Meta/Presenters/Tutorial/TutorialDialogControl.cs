using Kestro.UI;

namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>A conversation with one or two speakers. A click anywhere leads to the next text.</summary>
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
        // If buttons share a key, it belongs to the one that was bound last. Here that is the visible button.
        ClickZone.SetBindingAndSetActive(step.SkipButtonModel);
        Skip.SetBindingAndSetActive(step.SkipButtonModel);
        if (step.BackgroundColor != null)
            Tint.Color = ColorUtils.FromHtmlString(step.BackgroundColor);
    }

    /// <summary>
    /// Shows or hides a speaker. The parent of the picture is activated anew, so that the speaker hops with each
    /// text.
    /// </summary>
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
