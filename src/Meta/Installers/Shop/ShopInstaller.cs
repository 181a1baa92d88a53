using Engine.Injection;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Meta)]
public sealed class ShopInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<AdditionalCurrencyDialogFactory>();
    }
}
