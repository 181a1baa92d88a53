/*
 * Drives the death screen from a single state. The three Set methods prepare their data and then
 * go through Enter, which stores the label, switches the character renderer and publishes the
 * state. KillerName, KillerCard and EnvironmentDeathCard are projections of that state, so the
 * data behind them must be complete before Enter is called. RespawnTimer and ProgressBar don't
 * depend on the state: both follow the seconds that the death event receiver reports.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

public enum DeathScreenState
{
    Hidden,
    Suicide,
    KilledByPlayer,
}

/// <summary>Shows who or what has killed the player's hero, and the time until the hero returns.</summary>
public interface IDeathScreenModel
{
    /// <summary>Seconds until the hero returns: 0 at first, then 3, 2 and 1.</summary>
    IObservable<int> RespawnTimer { get; }
    IObservable<ILabelModel?> KillerName { get; }
    IObservable<IHeroStatisticCardModel?> KillerCard { get; }
    IObservable<IEnvironmentDeathCardModel?> EnvironmentDeathCard { get; }
    IObservable<IProgressBarPresentationModel?> ProgressBar { get; }
}

public sealed class DeathScreenModel : IDeathScreenModel, IDisposable
{
    const string KILLED_BY_PLAYER_ALIAS = "killed_by_player";

    readonly ReactiveProperty<DeathScreenState> _state = new();
    /// <summary>
    /// Holds the wait for the killer's hero to load. Giving it a new value disposes the previous
    /// wait, so at most one is pending.
    /// </summary>
    readonly SerialDisposable _waitForHero = new();
    readonly ProgressBarPresentationModel _progress = new(1, 1, 0, "Default");
    readonly EnvironmentDeathCardModel _environmentDeathCard = new();
    readonly EnvironmentDeathCardTable _cards;
    readonly IObservable<float> _timeUntilRespawn;
    readonly ICharacterRenderer _renderer;
    readonly IHeroRendererParamsFactory _rendererParams;
    readonly CoreProfileDataProvider _profile;
    readonly CoreHeroStatisticCardModel _killerCard;
    /// <summary>
    /// Not observable itself: KillerName reads it whenever _state emits, so it has to be written
    /// before the state.
    /// </summary>
    ILabelModel? _label;

    public DeathScreenModel(
        ISocialProfileDataProvider socialProfiles,
        EnvironmentDeathCardTable cards,
        IPlayerDeathEventReceiver death,
        ICharacterRenderer renderer,
        IHeroRendererParamsFactory rendererParams,
        IMediator mediator,
        IRewardPickupCardFactory pickupCards,
        HeroCardConfig heroCardConfig
    )
    {
        _cards = cards;
        _timeUntilRespawn = death.SecondsUntilRespawn;
        _renderer = renderer;
        _rendererParams = rendererParams;
        _profile = new CoreProfileDataProvider(mediator, heroCardConfig);
        // The card is built on _profile, which is why SetKilledByPlayerState updates the profile
        // and never replaces the card.
        _killerCard = new CoreHeroStatisticCardModel(_profile, socialProfiles, pickupCards, mediator);
    }

    public IObservable<ILabelModel?> KillerName => _state.Select(_ => _label);
    public IObservable<IHeroStatisticCardModel?> KillerCard =>
        _state.Select(state => state == DeathScreenState.KilledByPlayer ? _killerCard : null);
    public IObservable<IEnvironmentDeathCardModel?> EnvironmentDeathCard =>
        _state.Select(state => state == DeathScreenState.Suicide ? _environmentDeathCard : null);

    /// <summary>
    /// Rounds up, so 2.4 seconds left shows 3, and 1 stays until the time has run out. Zeros are
    /// dropped only after the comparison with the previous value, so a 1 that follows a zero is
    /// emitted again. The leading 0 is added last and therefore passes the filter.
    /// </summary>
    public IObservable<int> RespawnTimer =>
        _timeUntilRespawn
            .Select(seconds => (int)MathF.Ceiling(seconds))
            .DistinctUntilChanged()
            .Where(seconds => seconds > 0)
            .StartWith(0);

    /// <summary>
    /// Emits null, then the bar once the first positive time arrives. That first time becomes the
    /// bar's maximum, and the bar fills with the time that has passed: if it starts at 3 seconds,
    /// 1.2 seconds left gives a progress of 1.8. The running flag belongs to one subscription, but
    /// the bar object is shared by all of them.
    /// </summary>
    public IObservable<IProgressBarPresentationModel?> ProgressBar =>
        Observable.Create<IProgressBarPresentationModel?>(observer =>
        {
            var isRunning = false;
            observer.OnNext(null);
            return _timeUntilRespawn
                .SkipWhile(seconds => seconds <= 0)
                .Subscribe(seconds =>
                {
                    if (!isRunning)
                    {
                        isRunning = true;
                        // The range is set before the bar is handed out, so the observer never
                        // gets it with the range of an earlier use.
                        _progress.ReInitialize(seconds, seconds, 0);
                        observer.OnNext(_progress);
                    }
                    _progress.SetProgress(_progress.MaxValue - seconds);
                });
        });

    public void SetHiddenState() => Enter(DeathScreenState.Hidden, null);

    /// <param name="index">Index of the card for the cause of death. An unknown index shows the default card.</param>
    public void SetSuicideState(int index)
    {
        var card = _cards.CardAt(index);
        // The shared card is filled before Enter publishes the state that reveals it.
        _environmentDeathCard.Update(card.IconPath, card.Gradient);
        Enter(DeathScreenState.Suicide, LabelModel.Alias(card.Caption));
    }

    /// <param name="index">Index of the card for the hazard that killed the player, if one did.</param>
    /// <param name="timeStep">Seconds into the killer's taunt at which the taunt starts.</param>
    public void SetKilledByPlayerState(
        SocialProfile killerProfile,
        Name name,
        Skin skin,
        PickupSkin pickup,
        int index,
        float timeStep
    )
    {
        var card = _cards.CardAt(index);
        // The hazard's card is passed on only if it is marked as replacing the toy; otherwise the
        // profile gets null and just the killer's own pickup.
        _profile.Update(killerProfile, name, pickup, card.ReplacesToy ? card : null);
        // Has to come before the wait below is set up, because Enter clears _waitForHero and would
        // cancel it.
        Enter(DeathScreenState.KilledByPlayer, LabelModel.Alias(KILLED_BY_PLAYER_ALIAS));

        var taunt = RenderCustomization.DisplayAnimation(
            0,
            killerProfile.DefeatTaunt,
            timeStep,
            muteAnimationSound: true
        );
        _renderer.SetAndLoadCharacter(_rendererParams.Create(skin));
        // The taunt is applied to a loaded character, so it waits for the first Loaded status and
        // then stops listening.
        _waitForHero.Disposable = _renderer
            .LoadedStatus()
            .Where(status => status == SkinLoadedStatus.Loaded)
            .Take(1)
            .Subscribe(_ => _renderer.ApplyRenderCustomization(taunt));
    }

    public void Dispose() => _waitForHero.Dispose();

    void Enter(DeathScreenState state, ILabelModel? label)
    {
        // Drops a taunt still waiting for its hero. Otherwise a hero that finishes loading late
        // would start the taunt after the screen has been hidden or has changed to another death.
        _waitForHero.Disposable = null;
        _renderer.SetActive(state == DeathScreenState.KilledByPlayer);
        _label = label;
        _state.Value = state;
    }
}
