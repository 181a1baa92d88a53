/*
 * Shows test ads and opens the ad debuggers. ShowVideoAdCommand builds one deferred sequence per
 * ad and joins them with Concat, so that an ad starts only when the one before it has completed.
 * The SerialDisposable owns the running subscription, which ends with a new run or with Dispose.
 */
using Pexa.Meta.Platform.Advertising;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Advertising/ShowVideoAd")]
public sealed class ShowVideoAdCommand(IAdvertisement advertisement) : ConsoleCommand
{
    [Variable("Placement")]
    public pexaDTO.AdPlace Placement;

    [Variable("Number of ads")]
    public int NumberOfAds = 1;

    readonly SerialDisposable _sequence = new();

    public override void Execute()
    {
        // Nothing to show, and a sequence that is already running goes on.
        if (NumberOfAds < 1)
            return;
        // The sequences are created lazily, when their turn comes, so they use copies and not the
        // fields, which may be edited meanwhile.
        var count = NumberOfAds;
        var placement = Placement;
        Log.Info($"[ShowVideoAdCommand] Showing {count} ads in a sequence.");
        // The assignment disposes the previous run, whose remaining ads are then not started. With
        // a count of 3, Show gets the numbers 1, 2 and 3.
        _sequence.Disposable = Enumerable
            .Range(1, count)
            .Select(number => Show(placement, number, count))
            .Concat()
            .Subscribe();
    }

    public override void Dispose() => _sequence.Dispose();

    /// <summary>Shows a video. If it fails, it counts as shown.</summary>
    IObservable<string> Show(pexaDTO.AdPlace placement, int number, int count) =>
        Observable
            .Defer(() => advertisement.TryShowVideo(placement))
            .Take(1)
            .Select(_ => "")
            .Catch((Exception error) => Observable.Return($" Exception: {error.Message}"))
            .Do(failure => Log.Info($"[ShowVideoAdCommand] Ad shown {number}/{count} times.{failure}"))
            .DelayFrame();
}

[ExecutableCommand("Advertising/LaunchTestSuite")]
public sealed class LaunchTestSuite(IAdDebuggers debuggers) : ConsoleCommand
{
    public enum TestSuiteType
    {
        ApplovinMediationDebugger,
        ApplovinCreativeDebugger,
    }

    [Variable("Test suite type")]
    public TestSuiteType Type;

    /// <summary>
    /// The last branch is reached only by a value that has no case above, such as a newly added
    /// member.
    /// </summary>
    public override void Execute()
    {
        if (Type == TestSuiteType.ApplovinMediationDebugger)
            debuggers.ShowMediationDebugger();
        else if (Type == TestSuiteType.ApplovinCreativeDebugger)
            debuggers.ShowCreativeDebugger();
        else
            Log.Error($"[ADS] Test suite type {Type} is not supported for AppLovin!");
    }
}
