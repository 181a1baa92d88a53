using Pexa.Meta.Prompts;

namespace Pexa.Meta.Installers;

/// <summary>Binds the button prompts. They show a key, a gamepad button or nothing, depending on the player's
/// device.</summary>
public sealed class MultiplatformInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<PromptButtonPresentationModelFactory>();
        Container.Single<PromptButtonsProvider>();
        Container.Single<VirtualPromptButtonFactory>();
    }
}
