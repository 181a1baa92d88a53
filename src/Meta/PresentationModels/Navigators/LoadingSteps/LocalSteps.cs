using Pexa.Meta.Platform.Assets;
using Pexa.Meta.Platform.Audio;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>The loading screen is up before the first frame, and has that frame to be drawn.</summary>
public sealed class ShowPreloaderLoadingNavigatorStep(IPreloaderProvider preloader, StartupCanvas? startupCanvas = null)
    : ILoadingNavigatorStep
{
    public IObservable<Unit> GetStep()
    {
        preloader.ShowBasicPreloader();
        startupCanvas?.Hide();
        return Streams.NextFrame();
    }
}

/// <summary>The menus are silent until here. Their sounds are with the mixer already.</summary>
public sealed class InitAudioNavigatorStep(AudioReadyProvider audioReady) : ILoadingNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Return(Unit.Default).Do(_ => audioReady.Enable());
}

public sealed class WarmUpShaderStep(IShaderWarmUpController shaders) : ILoadingNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Return(Unit.Default).Do(_ => shaders.WarmUpAll());
}
