/*
 * Publishes the screen's aspect ratio and whether the device is mobile. Frame has to run each
 * frame to notice a new screen size and update the ratio, from which IsWideAspectObservable
 * derives its answer. The mobile flag starts from the operating system and then changes only
 * through OverridePlatform.
 */
using System.Reactive.Linq;
using Engine.Hosting;
using Pexa.Utils.Reactive;

namespace Pexa.Platform;

public interface IScreenUtils
{
    /// <summary>Longer side of the screen divided by the shorter side.</summary>
    IReadOnlyObservableProperty<float> AspectRatio { get; }

    /// <summary>Whether this is a phone or a tablet.</summary>
    IReadOnlyObservableProperty<bool> Platform { get; }
    IObservable<bool> IsWideAspectObservable(float wideAspect);
    void OverridePlatform(bool mobile);
}

public sealed class ScreenUtils : IScreenUtils, IFrameStep
{
    readonly ObservableProperty<bool> _platform = new(OperatingSystem.IsAndroid() || OperatingSystem.IsIOS());
    readonly ObservableProperty<float> _aspectRatio = new(Ratio(Device.Screen));
    (int, int) _lastScreen;

    public IReadOnlyObservableProperty<float> AspectRatio => _aspectRatio;
    public IReadOnlyObservableProperty<bool> Platform => _platform;

    /// <summary>
    /// Reports only when the ratio crosses the limit. With a limit of 2, 2400 x 1080 (2.22) is
    /// wide, 1920 x 1080 (1.78) isn't, and a ratio of exactly 2 isn't either. Turning the screen
    /// changes nothing.
    /// </summary>
    public IObservable<bool> IsWideAspectObservable(float wideAspect) =>
        _aspectRatio.Select(ratio => ratio > wideAspect).DistinctUntilChanged();

    public void OverridePlatform(bool mobile) => _platform.Value = mobile;

    public void Frame(in FrameTime time)
    {
        if (_lastScreen == Device.Screen)
            return;
        _lastScreen = Device.Screen;
        _aspectRatio.Value = Ratio(Device.Screen);
    }

    /// <summary>Returns the aspect ratio; 1 without a window.</summary>
    static float Ratio((int Width, int Height) screen) =>
        screen is { Width: > 0, Height: > 0 }
            ? (float)Math.Max(screen.Width, screen.Height) / Math.Min(screen.Width, screen.Height)
            : 1;
}
