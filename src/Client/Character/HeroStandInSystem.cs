using Engine.Entities;
using Engine.Rendering;
using Pexa.Common.Player;

namespace Pexa.Client.Character;

/// <summary>Shows heroes as plain pills until they have bodies of their own.</summary>
[InGroup<InitializationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class HeroStandInSystem : SystemBase
{
    protected override void OnCreate() => Require<PlayerTemplateHolder>();

    protected override void OnUpdate()
    {
        Enabled = false;
        World.Add(World.Singleton<PlayerTemplateHolder>().CharacterTemplate,
            new RenderMesh(Shapes.Capsule(0.35f, 1.8f), new Material("Hero") { Color = new Color(1, 0.45f, 0.2f) }));
    }
}
