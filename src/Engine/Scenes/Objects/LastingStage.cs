using System.Runtime.CompilerServices;
using Engine.Hosting;
using Engine.Rendering;

namespace Engine.Scenes;

/// <summary>The stage for scene objects that belong to no single scene, and last as long as the host.</summary>
public static class LastingStage
{
    static readonly ConditionalWeakTable<GameHost, SceneStage> Stages = [];

    public static SceneStage Of(GameHost host) =>
        Stages.GetValue(
            host,
            host =>
            {
                var stage = new SceneStage(new RenderScene());
                host.Add(stage);
                host.Disposed += stage.Clear;
                return stage;
            }
        );
}
