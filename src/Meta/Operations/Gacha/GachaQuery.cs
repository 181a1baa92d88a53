/*
 * Answers questions about gacha banners by joining the player's banner data with settings from the
 * JS rules. GetAllActiveGachaQuery is the centre: it walks the banners in the player state, gets
 * the settings of each through GetGachaSettings, and drops those that have expired.
 * HasGachaBanners reuses it. The details, visual settings and guaranteed drop queries each call
 * one JS function, and the record structs at the end are the arguments for the functions that need
 * more than a bare id.
 */
using Kestro.Networking;
using Pexa.Meta.Models.Gacha;
using Pexa.Meta.State.Helpers;

namespace Pexa.Meta.Operations;

public static class GachaQuery
{
    /// <summary>Returns the player's banners that have time and rolls left, with the greatest weight first.</summary>
    public sealed record GetAllActiveGachaQuery(GachaSortingMode SortingMode = GachaSortingMode.None)
        : IQuery<IReadOnlyList<GachaBanner>>
    {
        public sealed class Handler(
            IReadOnlyStateContainer<Player> state,
            IMediator mediator,
            IServerTimeProvider serverTime
        ) : QueryHandler<GetAllActiveGachaQuery, IReadOnlyList<GachaBanner>>
        {
            /// <summary>
            /// Empty entries are dropped before their settings are requested, so no lookup is made
            /// for them. The settings are fetched once for each remaining banner and serve both the
            /// expiry test and the weight. The spread runs the whole query at once, so the result
            /// is a list that doesn't follow later state changes.
            /// </summary>
            public override IReadOnlyList<GachaBanner> Handle(GetAllActiveGachaQuery request)
            {
                var banners = state.State.GachaData;
                return
                [
                    .. from banner in banners.BannersList
                    where !banner.IsEmpty()
                    let settings = mediator.Dispatch(new GetGachaSettings(banner.Id))
                    where !banners.IsGachaExpired(banner.Id, serverTime, settings)
                    orderby Weight(settings, request.SortingMode) descending
                    select banner,
                ];
            }

            /// <summary>
            /// The sorting is stable, so banners of equal weight stay in the order of the player's
            /// list. Weights 10, 30 and 30 give the second, the third, then the first banner. With
            /// None each weight is 0, which keeps the list order as it is.
            /// </summary>
            static int Weight(GachaModel settings, GachaSortingMode mode) =>
                mode switch
                {
                    GachaSortingMode.WeightForSlider => settings.WeightForSlider,
                    GachaSortingMode.WeightForModule => settings.WeightForModule,
                    _ => 0,
                };
        }
    }

    public sealed record HasGachaBanners : IQuery<bool>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<HasGachaBanners, bool>
        {
            /// <summary>
            /// Only active banners count, by the same filter as the list. The order doesn't matter
            /// here, so the default sorting mode is used.
            /// </summary>
            public override bool Handle(HasGachaBanners request) =>
                mediator.Dispatch(new GetAllActiveGachaQuery()).Count > 0;
        }
    }

    public sealed record GetGachaSettings(int BannerId) : IQuery<GachaModel>
    {
        public sealed class Handler : JsQueryHandler<GetGachaSettings, GachaModel>
        {
            protected override string GetJsFuncName => "getGachaBannerSettings";

            protected override IJsConverter<GachaModel> GetConverter(JsConverters converters) =>
                converters.GachaModelConverter;

            /// <summary>
            /// This function takes an object with the banner id, unlike the visual settings
            /// functions below, which take the bare number.
            /// </summary>
            protected override object GetJsArgs(GetGachaSettings request) =>
                new GachaSettingsParameters(request.BannerId);
        }
    }

    public sealed record GetGachaBannerDetailsDrop(int BannerId) : IQuery<IReadOnlyList<GachaDetailsDropItem>>
    {
        public sealed class Handler(IStartTimeOfCurrentDayProvider startOfDay)
            : JsQueryHandler<GetGachaBannerDetailsDrop, IReadOnlyList<GachaDetailsDropItem>>
        {
            protected override string GetJsFuncName => "getGachaBannerDetailsDrop";

            protected override IJsConverter<IReadOnlyList<GachaDetailsDropItem>> GetConverter(
                JsConverters converters
            ) => converters.GachaDetailsDropItemArray;

            /// <summary>
            /// The drop list can depend on the day and on the player, so the start of the current
            /// day and the player's progress are passed along with the banner. The result therefore
            /// holds only for that day and state.
            /// </summary>
            protected override object GetJsArgs(GetGachaBannerDetailsDrop request) =>
                new GachaDetailsRequestParameters(request.BannerId, startOfDay.Get(), State.State.GetJsProgress());
        }
    }

    public sealed record GetGachaBannerDetailsVisualSettings(int BannerId) : IQuery<GachaDetailsVisualSettings>
    {
        public sealed class Handler : JsQueryHandler<GetGachaBannerDetailsVisualSettings, GachaDetailsVisualSettings>
        {
            protected override string GetJsFuncName => "getGachaBannerDetailsVisualSettings";

            protected override IJsConverter<GachaDetailsVisualSettings> GetConverter(JsConverters converters) =>
                converters.GachaDetailsVisualSettings;

            /// <summary>
            /// The banner id is passed as a bare number, not wrapped in a parameter struct.
            /// </summary>
            protected override object GetJsArgs(GetGachaBannerDetailsVisualSettings request) => request.BannerId;
        }
    }

    public sealed record GetGachaBannerVisualSettings(int GachaId) : IQuery<GachaBannerVisualSettings>
    {
        public sealed class Handler : JsQueryHandler<GetGachaBannerVisualSettings, GachaBannerVisualSettings>
        {
            protected override string GetJsFuncName => "getGachaBannerVisualSettings";

            protected override IJsConverter<GachaBannerVisualSettings> GetConverter(JsConverters converters) =>
                converters.GachaBannerVisualSettings;

            protected override object GetJsArgs(GetGachaBannerVisualSettings request) => request.GachaId;
        }
    }

    public sealed record GetGachaSliderVisualSettings(int GachaId) : IQuery<GachaSliderVisualSettings>
    {
        public sealed class Handler : JsQueryHandler<GetGachaSliderVisualSettings, GachaSliderVisualSettings>
        {
            protected override string GetJsFuncName => "getGachaBannerSliderVisualSettings";

            protected override IJsConverter<GachaSliderVisualSettings> GetConverter(JsConverters converters) =>
                converters.GachaSliderVisualSettings;

            /// <summary>
            /// GachaId is a banner id here too, passed bare to a function that returns the look of
            /// the banner in the slider.
            /// </summary>
            protected override object GetJsArgs(GetGachaSliderVisualSettings request) => request.GachaId;
        }
    }

    /// <summary>Returns the progress towards a guaranteed reward; null if the banner has none, or if the player doesn't
    /// have the banner.</summary>
    public sealed record GetGachaGuaranteedDropProgress(int GachaBannerId) : IQuery<GachaGuaranteedDropProgressModel?>
    {
        /// <summary>
        /// This handler calls the rules directly and not through JsQueryHandler, because it has to
        /// look up the banner first and may return without calling the script.
        /// </summary>
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetGachaGuaranteedDropProgress, GachaGuaranteedDropProgressModel?>
        {
            public override GachaGuaranteedDropProgressModel? Handle(GetGachaGuaranteedDropProgress request)
            {
                // Without the banner there is no roll count to send, so the script isn't called.
                // The caller can't tell this null from that of a banner without a guaranteed
                // reward.
                if (state.State.GachaData.GetGachaById(request.GachaBannerId) is not { } banner)
                    return null;
                // The script gets the rolls made so far from the player state. A banner 7 with a
                // RollCount of 12 is sent as id 7 and totalRolls 12.
                var rolls = new GachaGuaranteedDropProgressParameters(banner.Id, banner.RollCount);
                return rules.CallFunction(
                    "getGachaBannerProgressRolls",
                    converters.GachaGuaranteedDropProgressConverter,
                    rolls
                );
            }
        }
    }
}

[JsArgument]
public readonly record struct GachaSettingsParameters(int gachaBannerId);

/// <summary>
/// The day start comes from IStartTimeOfCurrentDayProvider, and the progress may be null.
/// </summary>
[JsArgument]
public readonly record struct GachaDetailsRequestParameters(
    int gachaBannerId,
    long startTimeOfCurrentDayMS,
    JsProgress? playerProgress
);

/// <summary>
/// Here the banner id is called id, not gachaBannerId as in the two structs above.
/// </summary>
[JsArgument]
public readonly record struct GachaGuaranteedDropProgressParameters(int id, int totalRolls);
