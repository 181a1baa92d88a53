/*
 * Supplies what the rating window needs: its type, its settings, the rating that leads to the
 * store, the store address and the reward. The sources differ. The first three come from JS
 * functions, the address comes from the app settings, and the reward is read from a free offer.
 */
using Kestro.Libs.Platform;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.FreeOffer;
using Pexa.Meta.Models.RateUs;

namespace Pexa.Meta.Operations;

public static class RateUsQuery
{
    /// <summary>Returns the type of the rating window. The type is -1 if the rules don't name one.</summary>
    public sealed record GetPopupType : IQuery<RateUsTypeModel>
    {
        public sealed class Handler(IJsExecutor rules) : QueryHandler<GetPopupType, RateUsTypeModel>
        {
            /// <summary>
            /// The number is cast without a check, so -1 passes through as an enum value that
            /// needn't have a name. Callers have to handle it before they choose a window.
            /// </summary>
            public override RateUsTypeModel Handle(GetPopupType request) =>
                new((RateUsPopupType)rules.CallFunction("getRateUsPopupType", CommonJsConverters.Int));
        }
    }

    public sealed record GetRateUsPopupSettings : IQuery<RateUsPopupSettings>
    {
        public sealed class Handler : JsQueryHandler<GetRateUsPopupSettings, RateUsPopupSettings>
        {
            protected override string GetJsFuncName => "getRateUsPopupSettings";

            protected override IJsConverter<RateUsPopupSettings> GetConverter(JsConverters converters) =>
                converters.RateUsSettingsConverter;
        }
    }

    /// <summary>Returns the lowest rating after which the player is sent to the store.</summary>
    public sealed record GetStarsAmountToRedirect : IQuery<int>
    {
        public sealed class Handler(IJsExecutor rules) : QueryHandler<GetStarsAmountToRedirect, int>
        {
            /// <summary>
            /// The threshold is read from the rules on each call and nothing is kept here.
            /// </summary>
            public override int Handle(GetStarsAmountToRedirect request) =>
                rules.CallFunction("getStarsToRedirect", CommonJsConverters.Int);
        }
    }

    /// <summary>Returns the address of the store page; empty on platforms without one.</summary>
    public sealed record GetURL : IQuery<string>
    {
        public sealed class Handler(IAppSettings<RateUsLinks> links) : QueryHandler<GetURL, string>
        {
            /// <summary>
            /// The links are keyed by platform name. A missing key gives an empty string and not an
            /// exception, so callers should test for it before opening the page.
            /// </summary>
            public override string Handle(GetURL request) =>
                links.Settings.TryGetValue(PlatformExt.GetPlatformName(), out var url) ? url : "";
        }
    }

    public sealed record GetReward : IQuery<pexaDTO.Loot>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<GetReward, pexaDTO.Loot>
        {
            /// <summary>
            /// The reward has no setting of its own. It is the one of the RATE_US free offer, so a
            /// change to that offer changes what is shown here.
            /// </summary>
            public override pexaDTO.Loot Handle(GetReward request) =>
                mediator.Dispatch(new FreeOfferQuery.GetFreeOffer(FreeOfferConstants.RATE_US)).Reward;
        }
    }
}
