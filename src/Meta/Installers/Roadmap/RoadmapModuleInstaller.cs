using Engine.Injection;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Roadmap;

namespace Pexa.Meta.Installers;

[InstallModule(ModuleName.Roadmap)]
public sealed class RoadmapModuleInstaller : ModuleInstaller<RoadmapModulePresenter>
{
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<RoadmapRewardLabelsFactory>();
        Container.Single<RoadmapModuleModel>();
    }
}
