/*
 * Adds the label factory and the model of the roadmap to what the base installer binds for its
 * presenter.
 */
using Pexa.Meta.Models;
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
