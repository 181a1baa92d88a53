/*
 * Binds the lobby's widgets for the roadmap, the quests and the tokens. SetProgressSources has to
 * run before OnModuleStart, which calls BindProgress, and _playGame must be set by then too. The
 * roadmap and quests are bound once, while the token widget comes and goes as the mode or the play
 * panel changes.
 */
using Kestro.Mediator;
using Kestro.QuibGF.State.Container;
using Pexa.Meta.Operations;
using Pexa.Meta.Presenters.Prestige;
using Pexa.Meta.Presenters.Quests;
using Pexa.Meta.Presenters.Roadmap;
using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Lobby;

public sealed partial class LobbyModulePresenter
{
    IReadOnlyStateContainer<Player> _state = null!;
    IMediator _mediator = null!;
    IRoadmapRewardNotificatorUnit _roadmapBadge = null!;
    IQuestsWidgetModel _quests = null!;
    IModeButtonPresentationModel _modeButton = null!;

    public LobbyRoadmapWidgetControl RoadmapWidget { get; set; } = null!;
    public LobbyQuestsWidgetControl QuestsWidget { get; set; } = null!;
    public TokenWidgetControl TokenWidget { get; set; } = null!;

    [Inject]
    public void SetProgressSources(
        IReadOnlyStateContainer<Player> state,
        IMediator mediator,
        IRoadmapRewardNotificatorUnit roadmapBadge,
        IQuestsWidgetModel quests,
        IModeButtonPresentationModel modeButton
    )
    {
        _state = state;
        _mediator = mediator;
        _roadmapBadge = roadmapBadge;
        _quests = quests;
        _modeButton = modeButton;
    }

    void BindProgress()
    {
        RoadmapWidget.SetBinding(new LobbyRoadmapWidgetModel(_state, _mediator, _roadmapBadge));
        QuestsWidget.SetBinding(_quests);

        // Created once and bound again for each showing, while null takes the widget away.
        var tokens = new TokenWidgetModel(_state, _mediator, allowedProgressState: false);
        // Nothing is decided until both streams have given a value; after that a change in either
        // asks ShowsTokens again. For example, a mode other than SoloMode still shows the tokens
        // if the panel has a single button and prestige is unlocked.
        OnDestroyDisposables.Add(
            _modeButton
                .State.CombineLatest(_playGame.ButtonsState, ShowsTokens)
                .Subscribe(isShown => TokenWidget.SetBindingAndSetActive(isShown ? tokens : null))
        );
    }

    /// <summary>
    /// Whether the token widget is shown. In a team and in the arcade, its room is needed for other buttons.
    /// </summary>
    bool ShowsTokens(BattleGameMode mode, PlayGamePanelState panel) =>
        (mode == BattleGameMode.SoloMode || panel == PlayGamePanelState.SingleButton)
        && _mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked());
}
