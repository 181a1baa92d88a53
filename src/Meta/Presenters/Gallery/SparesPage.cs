/*
 * Fills a row of controls with fixed values in OnStart and needs no dependencies for it. Two
 * buttons act later: Warm puts Switcher into its state, and Hold advances the progress model that
 * Meter was bound to.
 */
using Pexa.Meta.Presenters;
using Pexa.Meta.Presenters.Hud;

namespace Pexa.Meta.Gallery;

/// <summary>Controls of the kit that no screen uses yet.</summary>
sealed class SparesPage : UIElementBase
{
    const int Goal = 10;

    public PlayerNameLabelControl OwnName { get; set; } = null!;
    public PlayerNameLabelControl OtherName { get; set; } = null!;
    public PredefinedCollectionControl Placed { get; set; } = null!;
    public SplitCollectionControl Split { get; set; } = null!;
    public RewardIndicatorControl Indicator { get; set; } = null!;
    public ProgressBarWithLabelControl Meter { get; set; } = null!;
    public LongPressButtonControl Hold { get; set; } = null!;
    public ButtonControl Warm { get; set; } = null!;

    [States("Warm")]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnStart()
    {
        // The two names differ in IsLocalPlayer, so both looks of the label can be compared side
        // by side.
        OwnName.SetBinding(new("Wobble", IsLocalPlayer: true));
        OtherName.SetBinding(new("Biscuit", IsLocalPlayer: false));
        Placed.SetBinding(new CommonCollectionModel([new Picture("toys/Fish"), new Picture("toys/Mallet")]));
        Split.SetBinding(new CommonCollectionModel([Caption("One"), Caption("Two"), Caption("Three")]));
        Indicator.SetBinding(new(25, "reward/shard"));
        Warm.SetBinding(GalleryButton.Named("Warm", () => Switcher.SwitchState("Warm")));

        var bar = new ProgressBarPresentationModel(0, Goal, state: "Default");
        Meter.SetBinding(new ProgressBarWithLabelPresentationModel(bar));
        // The handler changes the same bar that Meter's model wraps, so nothing has to be bound
        // again. It adds 1 per call and is capped at Goal: 9 becomes 10, and 10 stays 10.
        Hold.SetBinding(
            GalleryButton.Named("Hold", () => bar.SetProgress(MathF.Min(Goal, bar.CurrentProgressValue + 1)))
        );
    }

    static ScrollSeparatorPresentationModel Caption(string text) => new(LabelModel.Literal(text));

    /// <summary>An item whose view is part of the template, so that its type is never used to find a pool.</summary>
    sealed class Picture(string image) : ImagePoolabelPresentationModel(image)
    {
        public override PoolableComponentType Type => PoolableComponentType.FlyableImage;
    }
}
