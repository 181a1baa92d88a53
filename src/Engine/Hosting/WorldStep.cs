/*
 * Copies each frame's times into a world, then updates it, unless it is disposed.
 */
using Engine.Entities;

namespace Engine.Hosting;

/// <summary>Updates a world in each frame.</summary>
public sealed class WorldStep(World world) : IFrameStep
{
    public void Frame(in FrameTime time)
    {
        if (world.IsDisposed)
            return;
        // Set before the update, which would otherwise run with the previous frame's time.
        world.Time = new WorldTime(time.Elapsed, time.Delta);
        world.Update();
    }
}
