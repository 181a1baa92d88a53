/*
 * Shows a visual effect at the character once, when the interval begins. The interval's preset and
 * the held item together select the effect, and without a match nothing is raised. The character
 * is both its target and its associated entity, while the effect's own settings decide on
 * parenting and bones.
 */
namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

public readonly struct ImpactEffectIntervalProcessor : IIntervalProcessor<ImpactEffectIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect character,
        FrameDataBlob blob,
        in ImpactEffectIntervalBlob interval
    )
    {
        if (
            context.Singletons.SkinImpactEffectsStorage.TryGetImpactEffect(
                interval.ImpactEffectPreset,
                character.ActiveItem,
                out var effect
            )
        )
            context.Raise(
                effect.At(character.Transform) with
                {
                    Target = character.Entity,
                    AssociatedWithEntity = character.Entity,
                    SpawnEffectsAsChild = effect.AsChild,
                    UseBones = effect.UseBones,
                    Bone = effect.Bone,
                }
            );
    }
}
