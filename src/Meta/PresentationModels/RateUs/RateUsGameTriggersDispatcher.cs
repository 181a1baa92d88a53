/*
 * Makes one decision per Initialize and requests the popup at most once. A submitted rating,
 * disabled settings or a postponement that is still running each end the check early. After that,
 * the condition from the settings and the number of games decide together.
 */
using Pexa.Meta.Models.RateUs;
using Pexa.Meta.PresentationModels.Core.SessionInfo;

namespace Pexa.Meta.PresentationModels;

/// <summary>Decides whether to ask the player for a rating, each time that the menus open.</summary>
public sealed class RateUsGameTriggersDispatcher(
    IRateUsStatusProvider status,
    IRateUsEventsPusher events,
    IMediator mediator,
    ISessionInfoProvider session,
    IReadOnlyStateContainer<Player> player
) : IInitializable
{
    public void Initialize()
    {
        if (status.WasSubmitted)
            return;
        var settings = mediator.Dispatch(new RateUsQuery.GetRateUsPopupSettings());
        if (!settings.ShowRateUs)
            return;
        Log.Info("[RateUs] CheckConditionsAndShow");
        if (status.AskedLater && !status.TimeBetweenShowPassed)
            return;

        var games = player.State.BattleData.NumberOfGames;
        var hasPlayedEnough = games >= settings.GamesBeforeFirstShow;
        var isGoodMoment = IsMet(settings.Condition);
        Log.Info(
            $"[RateUs] FirstConditions - countRequirement:{hasPlayedEnough}, matches count: {games}, roundRequirement:{isGoodMoment}"
        );
        Log.Info("[RateUs] Check matches conditions");
        // The number of games matters only for the first request. With a minimum of 5, a player
        // with 3 games isn't asked, but one who has postponed is asked at the next good moment.
        if (isGoodMoment && (hasPlayedEnough || status.AskedLater))
            events.RequestShowPopup();
    }

    /// <summary>
    /// The list patterns look only at the last match of the session. With an empty history OnWin
    /// and OnLastRound fail, and an unknown condition never asks.
    /// </summary>
    bool IsMet(RateUsPopupShowCondition condition) =>
        condition switch
        {
            RateUsPopupShowCondition.NoCondition => true,
            RateUsPopupShowCondition.OnWin => session.SessionMatchesHistory is [.., { Won: true }],
            RateUsPopupShowCondition.OnLastRound => session.SessionMatchesHistory is [.., { ReachedFinal: true }],
            _ => false,
        };
}
