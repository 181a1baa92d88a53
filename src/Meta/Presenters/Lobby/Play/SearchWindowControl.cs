/*
 * Shows what the player sees during matchmaking: the name of the mode, a changing line of text,
 * and tips to page through. All of it comes from streams of DialogModel, and the buttons only call
 * back into the model. Cancel asks the model to stop the search and doesn't close the window here.
 */
using Pexa.Meta.Models.CommonElements;

namespace Pexa.Meta.Presenters.Lobby;

/// <summary>Covers the screen while a match is searched for. The code that runs the search closes it.</summary>
public sealed class SearchWindowControl : StaticDialogControl<SearchWindowDialogData>
{
    public Button Cancel { get; set; } = null!;
    public Button NextTip { get; set; } = null!;
    public Button PrevTip { get; set; } = null!;
    public AppearBounceAnimator Tip { get; set; } = null!;
    public PexaTextWrapper TipHeader { get; set; } = null!;
    public PexaTextWrapper TipText { get; set; } = null!;
    public LabelControl Queue { get; set; } = null!;
    public LabelControl Joke { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(DialogModel.GameModeName.Subscribe(Queue.SetBindingOrUnbind));
        modelBindings.Add(DialogModel.CurrentLoadingText.Subscribe(Joke.SetBindingAndSetActive));
        modelBindings.Add(DialogModel.CurrentTip.Subscribe(ShowTip));
        modelBindings.Add(NextTip.Clicked.Subscribe(_ => DialogModel.NextTip()));
        modelBindings.Add(PrevTip.Clicked.Subscribe(_ => DialogModel.PrevTip()));
        // Hides the whole button while cancelling isn't possible; this can change in the middle of
        // a search.
        modelBindings.Add(DialogModel.CanCancel.Subscribe(canCancel => Cancel.Object.Active = canCancel));
        modelBindings.Add(Cancel.Clicked.Subscribe(_ => DialogModel.CancelMatchmaking()));
    }

    /// <summary>
    /// Runs for each tip that the model sends, not directly on a click. The texts are set first, so
    /// that the new tip is the one that bounces in.
    /// </summary>
    void ShowTip(TipAliases tip)
    {
        TipHeader.SetAlias(tip.HeaderAlias);
        TipText.SetAlias(tip.DescriptionAlias);
        Tip.AnimateAppear();
    }
}
