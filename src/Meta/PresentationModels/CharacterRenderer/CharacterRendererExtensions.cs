/*
 * Combines the status streams of a character renderer into behaviour that previews need: one
 * answer to whether anything is loaded, and a taunt that repeats.
 */
using System.Reactive.Linq;

namespace Pexa.Meta.PresentationModels;

public static class CharacterRendererExtensions
{
    /// <summary>
    /// CombineLatest waits for a first value from both sources. After that a loaded pickup is
    /// enough, even if the slot has no hero.
    /// </summary>
    public static IObservable<bool> IsHeroOrPickupLoaded(this ICharacterRenderer renderer, int heroIndex) =>
        renderer
            .LoadedStatus(heroIndex)
            .CombineLatest(
                renderer.PickupStatus,
                (hero, pickup) => hero == SkinLoadedStatus.Loaded || pickup == SkinLoadedStatus.Loaded
            )
            .DistinctUntilChanged();

    /// <summary>Shows the previewed taunt again, an interval after it ends,
    /// for as long as the preview is a taunt.</summary>
    public static IDisposable PlayTauntInLoop(
        this ICharacterRenderer renderer,
        TimeSpan interval,
        Func<RenderCustomization> preview
    )
    {
        // The loop below starts nothing until the hero is loaded, so loading is requested here.
        if (preview() is { Type: RenderCustomizationType.Animation } first)
            renderer.LoadCharacter(first.CharacterId);
        return renderer
            .TauntPlayingState()
            .CombineLatest(
                renderer.LoadedStatus(preview().CharacterId),
                (isPlaying, status) => !isPlaying && status == SkinLoadedStatus.Loaded
            )
            .Where(isIdle => isIdle)
            .Delay((float)interval.TotalSeconds)
            .Subscribe(_ =>
            {
                // Both are read again because either may have changed during the delay. A preview
                // that is no longer a taunt is skipped, but the subscription goes on.
                if (preview() is { Type: RenderCustomizationType.Animation } taunt && !renderer.GetTauntPlayingState())
                    renderer.ApplyRenderCustomization(taunt);
            });
    }
}
