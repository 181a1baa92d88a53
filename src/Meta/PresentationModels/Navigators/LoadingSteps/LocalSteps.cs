using Pexa.Meta.Platform.Assets;
using Pexa.Meta.Platform.Audio;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the loading screen, and waits a frame so that it is drawn before the other steps begin.</summary>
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

/// <summary>Switches the sounds of the menus on. They are already loaded, but silent until this step.</summary>
public sealed class InitAudioNavigatorStep(AudioReadyProvider audioReady) : ILoadingNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Return(Unit.Default).Do(_ => audioReady.Enable());
}

public sealed class WarmUpShaderStep(IShaderWarmUpController shaders) : ILoadingNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Return(Unit.Default).Do(_ => shaders.WarmUpAll());
}
