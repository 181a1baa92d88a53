/*
 * Registers the tooltip presenters, the listener for their triggers and the closing by any button,
 * for each scene.
 */
using Kestro.UI.Base;

namespace Pexa.Meta.Installers;

/// <summary>Binds what opens, shows and closes tooltips.</summary>
[InstallIn(Contexts.Scenes, InstallStep.Services)]
public sealed class TooltipInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<TooltipPresenterFactory>();
        Container.Single<TooltipTriggerListener>().AndSelf();
        // The view is chosen for each tooltip: the TooltipType of the data passed in selects the
        // template from the config.
        Container
            .Factory<TooltipData, TooltipPresenterCommon<TooltipData>>()
            .OnView(scope =>
                scope.Get<TooltipTemplatePathConfig>().GetTooltipByType(scope.Get<TooltipData>().TooltipType).Template
            );
        Container.Single<AnyButtonTooltipClose>();
    }
}
