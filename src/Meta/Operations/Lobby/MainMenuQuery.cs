/*
 * Provides the content of the main menu: its screens, map data, tips, joke tooltips, patch notes
 * and a tutorial lock. The list of screens is fixed in C#, and the rest comes from rule scripts.
 * Most handlers only name a script function and the converter for its answer, and the base class
 * makes the call. GetMapData calls the executor itself, and GetTips is the one that sends the
 * player's progress.
 */
using Pexa.Meta.Models.CommonElements;
using Pexa.Meta.Models.MainMenu;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.SeasonEvent;

namespace Pexa.Meta.Operations;

public static partial class MainMenuQuery
{
    /// <summary>Returns the screens of the main menu, in the order of their buttons.</summary>
    public sealed record GetMainMenuModules : IQuery<IEnumerable<ModuleName>>
    {
        public sealed class Handler : QueryHandler<GetMainMenuModules, IEnumerable<ModuleName>>
        {
            /// <summary>
            /// No state or rule is checked here, so the list is the same for every player. A new
            /// screen has to be inserted at the place of its button.
            /// </summary>
            public override IEnumerable<ModuleName> Handle(GetMainMenuModules request) =>
                [ModuleName.Lobby, ModuleName.Customization, ModuleName.Story, ModuleName.Gacha, ModuleName.Shop];
        }
    }

    public sealed record GetMapData(string Id) : IQuery<MapData>
    {
        public sealed class Handler(IJsExecutor executor, JsConverters converters) : QueryHandler<GetMapData, MapData>
        {
            /// <summary>
            /// The script's answer is only a part of the result: MapData joins it with the
            /// requested id, which is why the executor is called here directly.
            /// </summary>
            public override MapData Handle(GetMapData request) =>
                new(request.Id, executor.CallFunction("getMapInfo", converters.MapInfoConverter, request.Id));
        }
    }

    /// <summary>
    /// The script returns aliases of tips rather than their text, and chooses them by the player's
    /// progress, rating and number of games.
    /// </summary>
    public sealed record GetTips : IQuery<IEnumerable<TipAliases>>
    {
        public sealed class Handler : JsQueryHandler<GetTips, IEnumerable<TipAliases>>
        {
            protected override string GetJsFuncName => "getTips";

            protected override IJsConverter<IEnumerable<TipAliases>> GetConverter(JsConverters converters) =>
                converters.TipAliasesArrayConverter;

            protected override object GetJsArgs(GetTips request)
            {
                // Read when the query is handled, so each call uses the battle data of that
                // moment.
                var battles = State.State.BattleData;
                // The number of games is sent as a member of its own, although JsProgress has one
                // too. Both have to stay for as long as scripts read them.
                return new GetTipsSettings(
                    GetJsPlayerProgress(State.State),
                    battles.BattleRating,
                    battles.NumberOfGames
                );
            }
        }
    }

    /// <summary>
    /// Takes no arguments, so one time applies to tips in general and not to a single tip.
    /// </summary>
    public sealed record GetTipsTimeToShow : IQuery<float>
    {
        public sealed class Handler : JsQueryHandler<GetTipsTimeToShow, float>
        {
            protected override string GetJsFuncName => "getTipsTimeToShow";

            protected override IJsConverter<float> GetConverter(JsConverters converters) => CommonJsConverters.Float;
        }
    }

    /// <summary>
    /// Unlike GetTips, this returns plain strings and sends nothing about the player.
    /// </summary>
    public sealed record GetJokeTooltips : IQuery<string[]>
    {
        public sealed class Handler : JsQueryHandler<GetJokeTooltips, string[]>
        {
            protected override string GetJsFuncName => "getJokeToolTips";

            protected override IJsConverter<string[]> GetConverter(JsConverters converters) =>
                CommonJsConverters.StringArray;
        }
    }

    public sealed record GetJokeTooltipTimeToShow : IQuery<float>
    {
        public sealed class Handler : JsQueryHandler<GetJokeTooltipTimeToShow, float>
        {
            protected override string GetJsFuncName => "getJokeTooltipTimeToShow";

            protected override IJsConverter<float> GetConverter(JsConverters converters) => CommonJsConverters.Float;
        }
    }

    /// <summary>
    /// Only the number is returned here; the content of the popup is a separate query,
    /// GetPatchPopupInfo.
    /// </summary>
    public sealed record GetPatchnotesIndex : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetPatchnotesIndex, int>
        {
            protected override string GetJsFuncName => "getPatchnotesIndex";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;
        }
    }

    public sealed record GetPatchPopupInfo : IQuery<EventPopupInfo>
    {
        public sealed class Handler : JsQueryHandler<GetPatchPopupInfo, EventPopupInfo>
        {
            protected override string GetJsFuncName => "getPatchnotesPopupInfo";

            protected override IJsConverter<EventPopupInfo> GetConverter(JsConverters converters) =>
                converters.EventPopupInfoConverter;
        }
    }

    /// <summary>
    /// No tutorial step is sent, so the answer is a general setting. A caller has to find out for
    /// itself whether the player is in the tutorial.
    /// </summary>
    public sealed record IsModeChoiceLockedInTutorial : IQuery<bool>
    {
        public sealed class Handler : JsQueryHandler<IsModeChoiceLockedInTutorial, bool>
        {
            protected override string GetJsFuncName => "isModeChoiceLockedInTutorial";

            protected override IJsConverter<bool> GetConverter(JsConverters converters) => CommonJsConverters.Bool;
        }
    }
}
