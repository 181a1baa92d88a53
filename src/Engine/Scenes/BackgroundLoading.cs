using Engine.Entities;

namespace Engine.Scenes;

/// <summary>In a world that somebody watches: long, pure work goes to worker threads, and its result arrives some frames later.
/// Without it such work is done on the spot, so that every run of a test or a script comes out the same.</summary>
public struct BackgroundLoading : IComponent
{
    /// <summary>Starts work that touches nothing of the world. The task is complete at once unless the world loads in the
    /// background.</summary>
    public static Task<T> Run<T>(World world, Func<T> work) =>
        world.SingletonEntity<BackgroundLoading>().IsNull ? Task.FromResult(work()) : Task.Run(work);
}
