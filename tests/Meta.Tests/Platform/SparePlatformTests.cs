/*
 * Tries out three platform helpers without a session: the payload made from a store's receipt, the
 * keys for crash reports and the text fields of binary records.
 */
using Engine.Reactive;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Platform.Payments;
using Pexa.Meta.State;
using Pexa.Platform;
using Pexa.Utils.Reactive;

namespace Pexa.Meta.Tests;

/// <summary>Tests the services for other machines than a desktop.</summary>
public sealed class SparePlatformTests
{
    [Fact]
    public void Another_store_of_phones_gets_its_receipt_back_whole()
    {
        const string receipt = """{ "Store": "Other", "Payload": { "token": 7 } }""";
        var purchase = new ProductDataVerification("t1", "rubies", receipt, "EUR", 1, default);

        var payload = new NotPureAndroidProcessPayloadStrategy().Execute(purchase);

        // Both sides are compared as parsed JSON, so a difference in spacing does not matter.
        Assert.True(JToken.DeepEquals(JToken.Parse(receipt), JToken.Parse(payload)));
    }

    [Fact]
    public void Keys_reach_the_crash_reports_only_once_those_are_ready()
    {
        var reports = new Reports();
        var keys = new CrashlyticsKeySetter(reports, reports);

        // A key set before the reports are ready is dropped and not queued, so only "late"
        // arrives.
        keys.SetCustomKey("map", "early");
        reports.IsReady.Value = true;
        keys.SetCustomKey("map", "late");

        Assert.Equal(["map=late"], reports.Keys);
    }

    /// <summary>
    /// The size is an upper limit in units: "Ann\0x" stops at the zero at index 3 although 5 are
    /// allowed, and "Anna" has no zero and is cut after 2.
    /// </summary>
    [Theory]
    [InlineData("Ann\0x", 5, "Ann")]
    [InlineData("Anna", 2, "An")]
    public void A_text_of_a_record_ends_at_a_zero_or_with_its_field(string units, int size, string text) =>
        Assert.Equal(text, FlatBufferUtils.UshortToString(i => units[i], size));

    /// <summary>
    /// One object serves as both the status and the reporter, and FirebaseAvailable returns the
    /// same property as IsReady, so setting one changes both.
    /// </summary>
    sealed class Reports : IFirebaseInitializeStatus, ICrashReporter
    {
        public ObservableProperty<bool> IsReady { get; } = new();
        public List<string> Keys { get; } = [];
        public IReadOnlyObservableProperty<bool> FirebaseAvailable => IsReady;

        public void SetCustomKey(string key, string value) => Keys.Add($"{key}={value}");

        public void SetUserId(string id) { }

        public void LogException(string message) { }
    }
}
