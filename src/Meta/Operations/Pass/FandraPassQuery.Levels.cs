/*
 * Looks up the last level of the player's season and the points that its levels need, both by
 * passing the season's id to a script function.
 */
namespace Pexa.Meta.Operations;

public static partial class FandraPassQuery
{
    /// <summary>
    /// Buying the pass with Plus uses this as the cap for the raised level, and GetAllRewards uses
    /// it as the end of its range.
    /// </summary>
    public sealed record GetFandraPassMaxLevel : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetFandraPassMaxLevel, int>
        {
            protected override string GetJsFuncName => "getFandraPassMaxLvl";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;

            protected override object GetJsArgs(GetFandraPassMaxLevel request) => State.State.FandraPassSeason.Id;
        }
    }

    /// <summary>Returns the total number of points at which each level is reached.</summary>
    public sealed record GetFandraPassLevelUpCost : IQuery<IReadOnlyDictionary<int, int>>
    {
        /// <summary>
        /// The values are not steps: with 100 for level 1 and 250 for level 2, rising from 1 to 2
        /// takes 150 points.
        /// </summary>
        public sealed class Handler : JsQueryHandler<GetFandraPassLevelUpCost, IReadOnlyDictionary<int, int>>
        {
            protected override string GetJsFuncName => "getFandraPassLvlUpCost";

            protected override IJsConverter<IReadOnlyDictionary<int, int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntIntDictionary;

            protected override object GetJsArgs(GetFandraPassLevelUpCost request) => State.State.FandraPassSeason.Id;
        }
    }
}
