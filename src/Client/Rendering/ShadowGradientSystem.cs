using Engine.Entities;
using Engine.Scenes;
using Pexa.Common.LevelManagement;

namespace Pexa.Client.Rendering;

/// <summary>Gives the picture the shadow colours of the level, and takes them back when it goes.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class ShadowGradientSystem : SystemBase
{
    ShadowGradient? gradient;
    ShadowColors? shown;

    protected override void OnCreate() => Require<SceneStageLink>();

    protected override void OnUpdate()
    {
        ShadowColors? wanted = null;
        foreach (var row in Query<ShadowColors>())
            wanted = row.Get<ShadowColors>();
        if (wanted == shown)
            return;
        shown = wanted;
        gradient ??= World.Singleton<SceneStageLink>().Stage.Create("Shadows").Add<ShadowGradient>();
        gradient.Enabled = false;
        gradient.GradientTexture = wanted?.Gradient;
        gradient.Enabled = wanted != null;
    }
}
