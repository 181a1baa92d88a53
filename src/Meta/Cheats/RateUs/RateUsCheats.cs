/*
 * Tests the request for a rating and its stored state. RateUsRequestPopup sets or lifts the
 * override of the popup type and then triggers the request. RateUsSetState changes three flags
 * independently of each other, and leaves alone those for which nothing is selected.
 */
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("RateUs/RequestPopup")]
public sealed class RateUsRequestPopup(RateUsTypeProviderCheatDecorator types, IRateUsCheatedRequest request)
    : ConsoleCommand
{
    public enum PopupStyle
    {
        WithReward,
        WithoutReward,
        DecidedByServer,
    }

    [Variable("Style")]
    public PopupStyle Style = PopupStyle.DecidedByServer;

    public override void Execute()
    {
        // DecidedByServer switches the override off, so one from an earlier run does not linger.
        // Otherwise WithReward passes true and WithoutReward passes false.
        if (Style == PopupStyle.DecidedByServer)
            types.Deactivate();
        else
            types.Activate(doesRewardNeeded: Style == PopupStyle.WithReward);
        // Has to come last, so that the request finds the chosen style in place.
        request.PushManualEvent();
    }
}

[ExecutableCommand("RateUs/SetState")]
public sealed class RateUsSetState(IRateUsCheatedStatus status) : ConsoleCommand
{
    /// <summary>
    /// LeaveAsIs comes first in each of the three enums and is thus the fields' initial value, so a
    /// run without any selection changes nothing.
    /// </summary>
    public enum SubmittedState
    {
        LeaveAsIs,
        ServerSet,
        ServerReset,
    }

    public enum RequestedState
    {
        LeaveAsIs,
        LocalSet,
        LocalReset,
    }

    public enum AskLaterState
    {
        LeaveAsIs,
        ServerSet,
        ServerReset,
    }

    [Variable("SelectSubmittedState")]
    public SubmittedState SelectSubmittedState;

    [Variable("SelectRequestedState")]
    public RequestedState SelectRequestedState;

    [Variable("SelectAskLaterState")]
    public AskLaterState SelectAskLaterState;

    public override void Execute()
    {
        if (SelectSubmittedState == SubmittedState.ServerSet)
            status.SetSubmissionFlag();
        if (SelectSubmittedState == SubmittedState.ServerReset)
            status.ResetSubmissionFlag();
        if (SelectRequestedState == RequestedState.LocalSet)
            status.SetRequestedFlag();
        if (SelectRequestedState == RequestedState.LocalReset)
            status.ResetRequestedFlag();
        if (SelectAskLaterState == AskLaterState.ServerSet)
            status.SetAskedLaterFlag();
        if (SelectAskLaterState == AskLaterState.ServerReset)
            status.ResetAskedLaterFlag();
    }
}
