/*
 * Advances the counter of tutorial fights, which is kept in a server variable. The handler first
 * asks TutorialQuery for the phase, and only in the phase of fights against bots does it raise the
 * counter, report the step and return true.
 */
using System.Globalization;
using Pexa.Meta.Models;
using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

public static partial class TutorialCommand
{
    /// <summary>Counts a completed tutorial fight against bots. If the player has completed all of them already, it
    /// returns false and changes nothing.</summary>
    public sealed record IncrementFightTutorialStepCommand : IRequest<bool>
    {
        public sealed class Handler(
            IMediator mediator,
            IServerVariablesHolder variables,
            ITutorialStepAnalyticsLogMessenger? analytics = null
        ) : CommandHandler<IncrementFightTutorialStepCommand, bool>
        {
            public override bool Handle(IncrementFightTutorialStepCommand request)
            {
                // Matchmaking fights and a finished tutorial both end here, with the counter
                // untouched.
                if (
                    mediator.Dispatch(new TutorialQuery.GetFightTutorialProgress())
                    != FightTutorialProgress.SandboxFight
                )
                    return false;
                // The new value counts the fight just completed: a stored 2 becomes 3.
                var fights = variables.GetVariableInt(TutorialQuery.FightTutorialStepVar) + 1;
                Log.Info($"Set {TutorialQuery.FightTutorialStepVar}={fights}");
                // Server variables are stored as text, so the number is written independently of
                // the device's culture.
                variables.SetVariable(
                    TutorialQuery.FightTutorialStepVar,
                    fights.ToString(CultureInfo.InvariantCulture)
                );
                // Analytics is optional; without it the step still counts.
                analytics?.SendTutorialBattleStepLog(fights);
                return true;
            }
        }
    }
}
