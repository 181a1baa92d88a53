/*
 * Creates the styling window for a hero id, adding the shared services to the two arguments that
 * differ from call to call.
 */
namespace Pexa.Meta.PresentationModels;

public interface ICustomizeWindowDialogDataFactory
{
    CustomizeWindowDialogData Create(int heroId, ICustomizationApplyModel applyModel);
}

public sealed class CustomizeWindowDialogDataFactory(
    IHeroUnitsCollection heroes,
    ICharacterRenderer renderer,
    IHeroRendererParamsFactory rendererParams,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IToastPublisher toasts,
    ICustomizationElementModelFactory elements,
    ICharacterSkinsCollection skins,
    ICharacterDiffRenderer diffRenderer
) : ICustomizeWindowDialogDataFactory
{
    /// <summary>
    /// The hero is looked up by id without a check, so the id must be in the collection. The window
    /// is returned without its snapshot: call SetHeroSnapshot on it before it is shown.
    /// </summary>
    public CustomizeWindowDialogData Create(int heroId, ICustomizationApplyModel applyModel) =>
        new(
            heroes.CollectionMap[heroId],
            renderer,
            rendererParams,
            state,
            mediator,
            toasts,
            elements,
            skins,
            applyModel,
            diffRenderer
        );
}
