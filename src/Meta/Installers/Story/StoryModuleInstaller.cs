/*
 * Registers the story screen with its model and the factory for its tasks, on top of the module's
 * base bindings.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Presenters.Story;

namespace Pexa.Meta.Installers;

[InstallModule(ModuleName.Story)]
public sealed class StoryModuleInstaller : ModuleInstaller<StoryModulePresenter>
{
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<StoryTaskFactory>();
        Container.Single<StoryModuleModel>();
    }
}
