using Engine.Entities;

namespace Engine.Netcode;

/// <summary>The clock of a world without a server. In each frame it runs the predicted group once for every whole tick
/// that is due, and counts the server tick up. In a frame without a tick, the fraction tells how much of the next tick
/// has passed.</summary>
public sealed class LocalTicks : IRateManager
{
    /// <summary>The greatest number of ticks in a frame. After a longer stall the missing time is skipped.</summary>
    public const int MaxTicksPerFrame = 8;

    readonly World world;
    double due;
    int remainingTicks = -1;
    WorldTime frameTime;
    bool hasTicked;

    public LocalTicks(World world)
    {
        this.world = world;
        world.SetSingleton(
            new NetworkTime
            {
                ServerTick = new NetworkTick(0),
                InputTargetTick = new NetworkTick(1),
                ServerTickFraction = 1,
            }
        );
        if (!world.HasSingleton<TickRate>())
            world.Create(new TickRate());
        world.System<PredictedGroup>().RateManager = this;
    }

    public bool ShouldUpdate(SystemGroup group)
    {
        ref var time = ref world.Singleton<NetworkTime>();
        var step = 1.0 / world.Singleton<TickRate>().SimulationTickRate;
        if (remainingTicks < 0)
        {
            frameTime = world.Time;
            due += frameTime.Delta;
            remainingTicks = (int)(due / step + 1e-4);
            due = Math.Max(0, due - remainingTicks * step);
            remainingTicks = Math.Min(remainingTicks, MaxTicksPerFrame);
            time.SimulationStepBatchSize = Math.Max(1, remainingTicks);
            hasTicked = remainingTicks > 0;
        }
        if (remainingTicks == 0)
        {
            remainingTicks = -1;
            time.Flags = 0;
            time.ServerTickFraction = hasTicked ? 1 : (float)(due / step);
            time.InputTargetTick = time.ServerTick.Add(1);
            world.Time = frameTime;
            return false;
        }
        remainingTicks--;
        time.ServerTick = time.ServerTick.Add(1);
        time.InputTargetTick = time.InterpolationTick = time.ServerTick;
        time.ServerTickFraction = 1;
        time.ElapsedNetworkTime = time.ServerTick.Index * step;
        time.Flags =
            NetworkTimeFlags.InPredictionLoop
            | NetworkTimeFlags.FirstPredictionTick
            | NetworkTimeFlags.FinalPredictionTick
            | NetworkTimeFlags.FinalFullPredictionTick
            | NetworkTimeFlags.FirstTimeFullyPredicting;
        // Each tick has its time on the clock of the frames, so that frames know how far they are past it.
        world.Time = new WorldTime(frameTime.Elapsed - due - remainingTicks * step, (float)step);
        return true;
    }
}
