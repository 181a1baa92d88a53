/*
 * Presents a completed chapter with its title, rewards and the pictures of the previous and the
 * new chapter. OnModelUpdate reads these once from the dialog data, while the claim button follows
 * a stream and is bound again with each value.
 */
namespace Pexa.Meta.Presenters.Story;

public sealed class StoryChapterCompletedDialogControl : StaticDialogControl<StoryChapterCompletedDialogData>
{
    public ButtonControl Claim { get; set; } = null!;
    public LabelControl ChapterTitle { get; set; } = null!;
    public CardHolder[] Slots { get; set; } = [];
    public ExtendedImage? NewDojo { get; set; }
    public ExtendedImage? OldDojo { get; set; }
    public ExtendedImage? NewBackdrop { get; set; }
    public ExtendedImage? OldBackdrop { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(DialogModel.ClaimButton.Subscribe(Claim.SetBindingAndSetActive));
        ChapterTitle.SetBinding(DialogModel.ChapterTitleLabel);
        // Rewards beyond the number of slots are not shown: with three slots, a fourth reward is
        // left out.
        Slots.Fill(DialogModel.ChapterRewards);
        NewDojo?.LoadSpriteByPathOrDisable(DialogModel.NewChapterImagePath);
        OldDojo?.LoadSpriteByPathOrDisable(DialogModel.PrevChapterImagePath);
        NewBackdrop?.LoadSpriteByPathOrDisable(DialogModel.NewChapterBg);
        OldBackdrop?.LoadSpriteByPathOrDisable(DialogModel.PrevChapterBg);
    }
}
