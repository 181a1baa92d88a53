/*
 * Checks how proofs of purchase, prices and purchase histories are turned into the form that is
 * read later, without a session or a server. PayloadOf wraps a proof in a receipt and runs it
 * through a store's strategy, while History is a plugin that answers BillingHelper at once.
 */
using Newtonsoft.Json.Linq;
using Pexa.Meta.Platform.Payments;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Tests.Payments;

public sealed class ReceiptTests
{
    [Fact]
    public void Each_store_hands_the_server_its_own_proof()
    {
        var signed = PayloadOf(new PureAndroidProcessPayloadStrategy(), """{"json":"bought","signature":"seal"}""");
        // Compared by position, so the order of the properties counts. The proof must have been
        // split into its json and its signature.
        Assert.Equal(
            ["pass", "t1", "bought", "seal", "USD"],
            signed.Properties().Take(5).Select(p => (string?)p.Value)
        );

        var sealedUp = PayloadOf(new IOSProcessPayloadStrategy(), "QUJD");
        Assert.Equal("""{ "receipt-data"="QUJD"; }""", (string?)sealedUp["receipt"]);
    }

    /// <summary>
    /// A price other than 0 wins over the text. Otherwise the number in the text counts, and a text
    /// without one gives 0.
    /// </summary>
    [Theory]
    [InlineData("US$12 a month", 0, 12)]
    [InlineData("US$12", 7, 7)]
    [InlineData("free", 0, 0)]
    public void A_missing_price_is_read_from_its_text(string text, int price, int expected) =>
        Assert.Equal(expected, new ProductMetadata(text, "", "", "USD", price).GetLocalizedPrice());

    [Fact]
    public void The_history_lists_subscriptions_first()
    {
        var plugin = new History();
        List<PurchaseHistoryRecord> records = [];
        new BillingHelper(plugin).QueryPurchaseHistoryAndroid(records.AddRange);

        Assert.Equal([new("club", "a", 1), new("pass", "b", 2)], records);
        // Both kinds of product are queried, yet the plugin may be initialized only once.
        Assert.Equal(1, plugin.Starts);
    }

    static JObject PayloadOf(IProcessPayloadStrategy strategy, string proof)
    {
        var receipt = new JObject { ["Payload"] = proof }.ToString();
        return JObject.Parse(strategy.Execute(new("t1", "pass", receipt, "USD", 4.99m, ProductType.Consumable)));
    }

    sealed class History : IBillingPlugin
    {
        public int Starts { get; private set; }
        public bool IsConnected => true;

        public void Init() => Starts++;

        public void Connect(Action<int, bool> onResult) => onResult(0, true);

        /// <summary>
        /// The answers differ in shape: one record is an object, the other a string holding JSON
        /// with single quotes and the time as text. Both must be read.
        /// </summary>
        public void QueryPurchaseHistoryAsync(string skuType, Action<int, string?> onResult) =>
            onResult(
                0,
                skuType == "subs"
                    ? """{"0":{"productId":"club","purchaseToken":"a","purchaseTime":1}}"""
                    : """{"0":"{'productId':'pass','purchaseToken':'b','purchaseTime':'2'}"}"""
            );
    }
}
