/*
 * Compares the level's shadow colours with those applied last and, only when they differ, pushes
 * the new gradient through a scene component that is created on first need and then reused.
 */
using Pexa.Common.LevelManagement;

namespace Pexa.Client.Rendering;

/// <summary>Applies the shadow colours of the level, and resets them when the level is unloaded.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class ShadowGradientSystem : SystemBase
{
    ShadowGradient? _gradient;
    ShadowColors? _shown;

    protected override void OnCreate() => Require<SceneStageLink>();

    protected override void OnUpdate()
    {
        ShadowColors? wanted = null;
        // If several rows exist, the last one wins; with none, the result stays null, which
        // switches the gradient off below.
        foreach (var row in Query<ShadowColors>())
            wanted = row.Get<ShadowColors>();
        if (wanted == _shown)
            return;
        _shown = wanted;
        _gradient ??= World.Singleton<SceneStageLink>().Stage.Create("Shadows").Add<ShadowGradient>();
        // The component reads its texture only when toggled, so it goes off before the assignment
        // and on after it. Without this, changing directly from one set of colours to another
        // would keep the old texture.
        _gradient.Enabled = false;
        _gradient.GradientTexture = wanted?.Gradient;
        _gradient.Enabled = wanted != null;
    }
}
