using Engine.Entities;

namespace Engine.Netcode;

/// <summary>The clock of a world without a server: runs the predicted group once for each whole tick that the frame's time
/// holds, and moves the server tick by one each time. A frame without a tick is a partial one: the fraction tells how far the next tick is.</summary>
public sealed class LocalTicks : IRateManager
{
    /// <summary>A frame never catches up on more than this; after a longer stall the match simply goes on.</summary>
    const int MaxTicksPerFrame = 8;

    readonly World world;
    double due;
    int left = -1;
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
        if (left < 0)
        {
            frameTime = world.Time;
            due += frameTime.Delta;
            left = (int)(due / step + 1e-4);
            due = Math.Max(0, due - left * step);
            left = Math.Min(left, MaxTicksPerFrame);
            time.SimulationStepBatchSize = Math.Max(1, left);
            hasTicked = left > 0;
        }
        if (left == 0)
        {
            left = -1;
            time.Flags = 0;
            time.ServerTickFraction = hasTicked ? 1 : (float)(due / step);
            time.InputTargetTick = time.ServerTick.Add(1);
            world.Time = frameTime;
            return false;
        }
        left--;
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
        // A tick has its moment on the clock of the frames, so that these can tell how far they are past it.
        world.Time = new WorldTime(frameTime.Elapsed - due - left * step, (float)step);
        return true;
    }
}
