namespace Pexa.Meta.PresentationModels;

public static partial class CharacterRendererExtensions
{
    public static IObservable<bool> IsHeroOrPickupLoaded(this ICharacterRenderer characterRenderer, int heroIndex) =>
        characterRenderer
            .LoadedStatus(heroIndex)
            .CombineLatest(
                characterRenderer.PickupStatus,
                (hero, pickup) => hero == SkinLoadedStatus.Loaded || pickup == SkinLoadedStatus.Loaded
            )
            .DistinctUntilChanged();
}
