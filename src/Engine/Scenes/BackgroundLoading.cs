using Engine.Entities;

namespace Engine.Scenes;

/// <summary>Singleton of worlds that a player watches. With it, long work runs on worker threads, and its result
/// arrives some frames later. Without it such work is done at once, so that every run of a test or a script has the
/// same result.</summary>
public struct BackgroundLoading : IComponent
{
    /// <summary>Runs work that doesn't touch the world. The task is already complete on return, unless the world loads
    /// in the background.</summary>
    public static Task<T> Run<T>(World world, Func<T> work) =>
        world.SingletonEntity<BackgroundLoading>().IsNull ? Task.FromResult(work()) : Task.Run(work);
}
