/*
 * Answers questions about products, prices and subscriptions without changing state. Some handlers
 * read the player's state, the settings or IInAppStore; others derive from JsQueryHandler and name
 * a JavaScript function, its arguments and the converter for its result, which must all match the
 * script. Some queries build on others: GetActiveSubscription narrows down GetActiveSubscriptions,
 * and FindInApp searches the list of GetInApp.
 */
using Kestro.Networking;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.Operations;

public static class PaymentsQuery
{
    public sealed record GetActiveSubscriptions : IQuery<IEnumerable<Subscription>>
    {
        public sealed class Handler(IReadOnlyStateContainer<Player> state, IServerTimeProvider serverTime)
            : QueryHandler<GetActiveSubscriptions, IEnumerable<Subscription>>
        {
            public override IEnumerable<Subscription> Handle(GetActiveSubscriptions request)
            {
                // Read once, so all subscriptions are compared with the same moment, and from the
                // server, so the device's clock has no influence.
                var now = serverTime.CurrentServerTimeMs();
                // The comparison is strict: at time 1000, an expiration of 1000 is over and 1001
                // is still active. Where is lazy, so the filter runs when the caller enumerates
                // the result, but with the time taken above.
                return state.State.GetSubscriptions().Where(subscription => subscription.ExpirationDate > now);
            }
        }
    }

    /// <summary>Returns the active subscription that ends first; null if there is none.</summary>
    public sealed record GetActiveSubscription : IQuery<Subscription?>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<GetActiveSubscription, Subscription?>
        {
            /// <summary>
            /// With expirations of 500, 900 and 1200 at time 600, the result is the one of 900. The
            /// cast makes the elements nullable, so an empty list gives null even if Subscription
            /// is a value type.
            /// </summary>
            public override Subscription? Handle(GetActiveSubscription request) =>
                mediator
                    .Dispatch(new GetActiveSubscriptions())
                    .OrderBy(subscription => subscription.ExpirationDate)
                    .Cast<Subscription?>()
                    .FirstOrDefault();
        }
    }

    /// <summary>Returns all products that are sold in the store.</summary>
    public sealed record GetInApp : IQuery<IEnumerable<InApp>>
    {
        public sealed class Handler : JsQueryHandler<GetInApp, IEnumerable<InApp>>
        {
            protected override string GetJsFuncName => "getInAppSettings";

            protected override IJsConverter<IEnumerable<InApp>> GetConverter(JsConverters converters) =>
                converters.ListOfInApps;

            /// <summary>
            /// The script receives the platform, so its list can differ between platforms.
            /// </summary>
            protected override object GetJsArgs(GetInApp request) => new InAppArgs(PlatformHelper.GetPlatform());
        }
    }

    /// <summary>
    /// Runs the whole GetInApp query on each call and takes the first match, or null if the rules
    /// don't list the product. The id must match exactly, including its case.
    /// </summary>
    public static InApp? FindInApp(this IMediator mediator, string productId) =>
        mediator.Dispatch(new GetInApp()).FirstOrDefault(inApp => inApp.ProductID == productId);

    public sealed record GetInAppPrice(string InAppId) : IQuery<string>
    {
        public sealed class Handler(IInAppStore store) : QueryHandler<GetInAppPrice, string>
        {
            /// <summary>
            /// Goes through the store instead of the script, so the result includes the fallbacks
            /// of PaymentManager.GetLocalizedPrice and any web price.
            /// </summary>
            public override string Handle(GetInAppPrice request) => store.GetLocalizedPrice(request.InAppId);
        }
    }

    /// <summary>Returns the old price, which is shown struck through.</summary>
    public sealed record GetOfferOldPrice(string Price, float Profit) : IQuery<string?>
    {
        public sealed class Handler : JsQueryHandler<GetOfferOldPrice, string?>
        {
            protected override string GetJsFuncName => "getOfferOldPrice";

            protected override IJsConverter<string?> GetConverter(JsConverters converters) => CommonJsConverters.String;

            /// <summary>
            /// The price is a text and is passed on unparsed. The calculation is left to the
            /// script, and the result may be null.
            /// </summary>
            protected override object GetJsArgs(GetOfferOldPrice request) =>
                new OfferOldPriceRequest(request.Price, request.Profit);
        }
    }

    public sealed record GetSteamOfferInfo(int InAppId, string Currency, string Country) : IQuery<SteamOfferInfo>
    {
        public sealed class Handler : JsQueryHandler<GetSteamOfferInfo, SteamOfferInfo>
        {
            protected override string GetJsFuncName => "getSteamOfferInfo";

            protected override IJsConverter<SteamOfferInfo> GetConverter(JsConverters converters) =>
                converters.SteamOfferInfoConverter;

            /// <summary>
            /// The player's creation date is added from the state, so the caller supplies only the
            /// product, the currency and the country.
            /// </summary>
            protected override object GetJsArgs(GetSteamOfferInfo request) =>
                new GetSteamOfferInfoSettings(
                    request.InAppId,
                    request.Currency,
                    request.Country,
                    State.State.CreatedDate.Value
                );
        }
    }

    /// <summary>
    /// InAppId is a number here, unlike the text id that GetInAppPrice takes.
    /// </summary>
    public sealed record GetUMoneyPriceInfoForInApp(int InAppId) : IQuery<InAppPriceInfo>
    {
        public sealed class Handler : JsQueryHandler<GetUMoneyPriceInfoForInApp, InAppPriceInfo>
        {
            protected override string GetJsFuncName => "getUmoneyPriceForInApp";

            protected override IJsConverter<InAppPriceInfo> GetConverter(JsConverters converters) =>
                converters.InAppPriceInfoConverter;

            /// <summary>
            /// Passed as a bare number, without an argument record.
            /// </summary>
            protected override object GetJsArgs(GetUMoneyPriceInfoForInApp request) => request.InAppId;
        }
    }

    /// <summary>
    /// Gives the price as a text that may be null, whereas GetUMoneyPriceInfoForInApp gives an
    /// InAppPriceInfo.
    /// </summary>
    public sealed record GetUMoneyPriceStringForInApp(int InAppId) : IQuery<string?>
    {
        public sealed class Handler : JsQueryHandler<GetUMoneyPriceStringForInApp, string?>
        {
            protected override string GetJsFuncName => "getUmoneyPriceStringForInApp";

            protected override IJsConverter<string?> GetConverter(JsConverters converters) => CommonJsConverters.String;

            protected override object GetJsArgs(GetUMoneyPriceStringForInApp request) => request.InAppId;
        }
    }

    /// <summary>Whether players pay on a web page instead of in the store.</summary>
    public sealed record IsWebhookUsed : IQuery<bool>
    {
        public sealed class Handler(IAppSettings<PluginSettings> plugins) : QueryHandler<IsWebhookUsed, bool>
        {
            /// <summary>
            /// This is only the main switch. WebhookBasedPaymentManager also checks the currency or
            /// the country before it leaves the store.
            /// </summary>
            public override bool Handle(IsWebhookUsed request) => plugins.Settings.WebhookPaymentSettings.UseWebhook;
        }
    }
}

/// <summary>
/// The argument of getInAppSettings, filled by GetInApp.
/// </summary>
[JsArgument]
public readonly record struct InAppArgs(int platform);

/// <summary>
/// The argument of getOfferOldPrice; GetOfferOldPrice copies both of its values into it unchanged.
/// </summary>
[JsArgument]
public readonly record struct OfferOldPriceRequest(string price, float profit);
