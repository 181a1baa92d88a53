using Pexa.Meta.Prompts;

namespace Pexa.Meta.Installers;

/// <summary>The hints that name a key, a button or nothing, whatever the player holds.</summary>
public sealed class MultiplatformInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<PromptButtonPresentationModelFactory>();
        Container.Single<PromptButtonsProvider>();
        Container.Single<VirtualPromptButtonFactory>();
    }
}
