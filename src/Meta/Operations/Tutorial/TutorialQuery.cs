/*
 * Tells how far the player is in the tutorial. The limits come from the script rules and the
 * number of completed fights from a server variable; GetFightTutorialProgress combines them into a
 * phase. TutorialCommand depends on that phase before it raises the counter.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Tutorial;
using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

public static partial class TutorialQuery
{
    /// <summary>The name of the server variable that counts completed tutorial fights.</summary>
    public const string FightTutorialStepVar = "TTRF";

    /// <summary>
    /// The total length of the fight tutorial, including fights against bots and those through
    /// matchmaking. Below 1 there is no tutorial.
    /// </summary>
    public sealed record GetNumberOfTutorialGames : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetNumberOfTutorialGames, int>
        {
            protected override string GetJsFuncName => "getNumberOfTutorialGames";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    /// <summary>
    /// The number of completed fights at which the tutorial moves from bots to matchmaking.
    /// </summary>
    public sealed record GetTutorialMaxGamesWithBots : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetTutorialMaxGamesWithBots, int>
        {
            protected override string GetJsFuncName => "getMaxGamesWithBots";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    public sealed record GetMetaTutorialInfo : IQuery<MetaTutorialInfoModel>
    {
        public sealed class Handler : JsQueryHandler<GetMetaTutorialInfo, MetaTutorialInfoModel>
        {
            protected override string GetJsFuncName => "isMetaTutorialAvailable";

            protected override IJsConverter<MetaTutorialInfoModel> GetConverter(JsConverters converters) =>
                converters.LevelUpHeroMetaTutorialConverter;

            /// <summary>
            /// The script needs the player's progress to decide, so the answer can change as the
            /// player advances.
            /// </summary>
            protected override object GetJsArgs(GetMetaTutorialInfo request) => GetJsPlayerProgress(State.State);
        }
    }

    public sealed record GetFightTutorialProgress : IQuery<FightTutorialProgress>
    {
        public sealed class Handler(IMediator mediator, IServerVariablesHolder variables, SessionOptions options)
            : QueryHandler<GetFightTutorialProgress, FightTutorialProgress>
        {
            public override FightTutorialProgress Handle(GetFightTutorialProgress request)
            {
                var fights = mediator.Dispatch(new GetNumberOfTutorialGames());
                // Checked before the counter is read, so sessions that skip the meta count as
                // completed whatever the variable holds.
                if (fights < 1 || options.SkipsMeta)
                    return FightTutorialProgress.Completed;
                var finished = variables.GetVariableInt(FightTutorialStepVar);
                if (finished >= fights)
                    return FightTutorialProgress.Completed;
                // With 5 fights in total and 3 against bots, 0 to 2 completed fights give
                // SandboxFight, 3 and 4 give MatchmakingFight, and 5 has already returned
                // Completed above. If the bot limit is equal to the total or higher, the
                // matchmaking phase never occurs.
                return finished >= mediator.Dispatch(new GetTutorialMaxGamesWithBots())
                    ? FightTutorialProgress.MatchmakingFight
                    : FightTutorialProgress.SandboxFight;
            }
        }
    }
}
