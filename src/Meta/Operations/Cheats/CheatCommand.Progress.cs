/*
 * Changes progress for tests: style points, quests, the paid pass, the tutorial, the A/B tag and
 * the platform. As a rule the handler builds a request and copies the server's answer into the
 * matching part of the player. Two commands depart from this: AddQuestProgress may leave its
 * answer unused, and CheatSkipTutorial also sets a server variable once the answer is there.
 * ChangeAbTag gets an Empty answer and copies nothing.
 */
using System.Globalization;
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

public static partial class CheatCommand
{
    public sealed record AddStylePoints(int Points) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<AddStylePoints, pexaDTO.PlayerProgress>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_PLAYER_PROGRESS
            )
        {
            /// <summary>
            /// The request names the points to earn, so it is an increase, whereas the answer holds
            /// a total.
            /// </summary>
            protected override IMessage GetRequestArgs(AddStylePoints command) =>
                new pexaDTO.CheatPlayerProgress { EarnStylePoints = command.Points };

            /// <summary>
            /// Assigns the total and must not add it. If the player has 100 points, the command
            /// asks for 20 and the server answers 120, then 120 is stored.
            /// </summary>
            protected override void Apply(Player player, pexaDTO.PlayerProgress response, AddStylePoints command) =>
                player.PlayerProgress.StylePoints = response.StylePoints;
        }
    }

    /// <summary>Sets the progress of a quest. During a match, the new progress arrives together with the result of the
    /// match.</summary>
    public sealed record AddQuestProgress(int ID, int Progress, string? MatchId = null) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<AddQuestProgress, pexaDTO.QuestData>(executor, errorHandler, state, MSP.Request.CHEAT_QUEST)
        {
            /// <summary>
            /// MatchId is replaced by an empty string when it is null, because protobuf string
            /// fields throw on null.
            /// </summary>
            protected override IMessage GetRequestArgs(AddQuestProgress command) =>
                new pexaDTO.CheatQuestRequest
                {
                    QuestId = command.ID,
                    NewProgress = command.Progress,
                    MatchId = command.MatchId ?? "",
                };

            protected override void Apply(Player player, pexaDTO.QuestData response, AddQuestProgress command)
            {
                // Without a match id the answer is applied at once. With one, such as "m1", it is
                // ignored here, since the progress comes with the result of that match; filling it
                // in now would show it too early.
                if (string.IsNullOrEmpty(command.MatchId))
                    PlayerConverter.FillQuestData(player.QuestData, response);
            }
        }
    }

    public sealed record SetPaidFandraPassCommand(bool IsPaid) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<SetPaidFandraPassCommand, pexaDTO.FandraPassPlayerSeason>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_PAID_FANDRA_PASS
            )
        {
            /// <summary>
            /// The same command switches the paid state on and off, depending on the flag.
            /// </summary>
            protected override IMessage GetRequestArgs(SetPaidFandraPassCommand command) =>
                new BoolValue { Value = command.IsPaid };

            protected override void Apply(
                Player player,
                pexaDTO.FandraPassPlayerSeason response,
                SetPaidFandraPassCommand command
            ) => PlayerConverter.FillFandraPassPlayerSeason(player.FandraPassSeason, response);
        }
    }

    public sealed record CheatSkipTutorial : IQueuedCommand
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            PlayerState state,
            IMediator mediator,
            IServerVariablesHolder variables
        ) : PlayerCheatHandler<CheatSkipTutorial>(executor, errorHandler, state, MSP.Request.CHEAT_SKIP_TUTORIAL)
        {
            protected override IMessage GetRequestArgs(CheatSkipTutorial command) => new Empty();

            /// <summary>
            /// Extends the normal handling of the returned player, so the base call has to stay. It
            /// runs first, which means that the player has been handled before the tutorial
            /// variable changes. The variable is set only when an answer arrives.
            /// </summary>
            protected override void HandleResponse(pexaDTO.Player response, CheatSkipTutorial command)
            {
                base.HandleResponse(response, command);
                // The number of tutorial games is used as the step to store: with 3 games the
                // variable becomes "3".
                var fights = mediator.Dispatch(new TutorialQuery.GetNumberOfTutorialGames());
                // Server variables are stored as text, and the invariant culture keeps that text
                // independent of the device's language settings.
                variables.SetVariable(
                    TutorialQuery.FightTutorialStepVar,
                    fights.ToString(CultureInfo.InvariantCulture)
                );
            }
        }
    }

    public sealed record ChangeAbTag(string Tag) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<ChangeAbTag, Empty>(executor, errorHandler, state, MSP.Request.CHEAT_AB)
        {
            /// <summary>
            /// Tag must not be null, because StringValue rejects null.
            /// </summary>
            protected override IMessage GetRequestArgs(ChangeAbTag command) => new StringValue { Value = command.Tag };
        }
    }

    public sealed record ChangePlatformCheatCommand(string Platform) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : PlayerCheatHandler<ChangePlatformCheatCommand>(executor, errorHandler, state, MSP.Request.CHEAT_PLATFORM)
        {
            /// <summary>
            /// The platform name must not be null either. It is sent as plain text and isn't
            /// compared with a list of known platforms here.
            /// </summary>
            protected override IMessage GetRequestArgs(ChangePlatformCheatCommand command) =>
                new pexaDTO.CheatPlatform { PlatformName = command.Platform };
        }
    }
}
