/*
 * Binds the fight, mode and team buttons to their models and picks the panel's layout from the
 * model's state. While BlockUIOnMatchmaking is true, a block in the UI blocker queue lets only the
 * fight button and UnblockedElements through. That block belongs to the current binding, so it is
 * taken back when the search ends or when the bindings are disposed. SetDependency has to supply
 * the queue first.
 */
using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Lobby;

/// <summary>The fight button and the buttons around it. During a search, the rest of the menus is blocked.</summary>
public sealed class PlayGameControl : BaseControl<IPlayGamePresentationModel>
{
    public const string START_MATCHMAKING_BLOCK_REASON = "Start matchmaking";

    IUIBlockerDataQueue _blocker = null!;

    public FightButtonControl Fight { get; set; } = null!;
    public ModeButtonControl Mode { get; set; } = null!;
    public ButtonControl Create { get; set; } = null!;
    public ButtonControl Join { get; set; } = null!;
    public ButtonControl Share { get; set; } = null!;

    [States(
        nameof(PlayGamePanelState.SingleButton),
        nameof(PlayGamePanelState.NewTeam),
        nameof(PlayGamePanelState.ArcadeButton)
    )]
    public StateSwitcher Switcher { get; set; } = null!;

    /// <summary>Objects that may still be used during a search, besides the fight button.</summary>
    public SceneObject[] UnblockedElements { get; set; } = [];

    public void SetDependency(IUIBlockerDataQueue blocker) => _blocker = blocker;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Holds the current block and disposes it when another value is assigned. If true comes
        // twice, the new block is enqueued before the old one is dequeued, so the menus stay
        // blocked in between and one block is left.
        var block = new SerialDisposable();
        // Once disposed with the bindings, it also disposes whatever is assigned later, so a late
        // true can't leave the menus blocked.
        modelBindings.Add(block);

        Fight.SetBinding(Model.FightButtonPresentationModel);
        Mode.SetBinding(Model.ModeButtonPresentationModel);
        modelBindings.Add(Model.ButtonsState.Subscribe(state => Switcher.SwitchState(state.ToString())));
        modelBindings.Add(
            Model.BlockUIOnMatchmaking.Subscribe(isBlocked => block.Disposable = isBlocked ? BlockTheRest() : null)
        );
        modelBindings.Add(Model.CreateTeamButton.Subscribe(Create.SetBindingAndSetActive));
        modelBindings.Add(Model.JoinButton.Subscribe(Join.SetBindingAndSetActive));
        modelBindings.Add(Model.ShareButton.Subscribe(Share.SetBindingAndSetActive));
    }

    /// <summary>
    /// Enqueues a block and returns the means to undo it. The queue has to be given the same block
    /// object again, which is why the disposable captures it; disposing twice dequeues it once.
    /// </summary>
    IDisposable BlockTheRest()
    {
        var block = new UIBlockerBuilder()
            .BlockAll()
            .AddToUnblocked(Fight.Object, includeChilds: true)
            .AddToUnblocked(UnblockedElements)
            .Build(START_MATCHMAKING_BLOCK_REASON);
        _blocker.Enqueue(block, UIBlockQueuePriority.Default);
        return Disposable.Create(() => _blocker.Dequeue(block));
    }
}
