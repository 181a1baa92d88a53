/*
 * Checks how LocalTicks divides frames of any length into fixed ticks of 1/60 second. The Frame
 * helper advances the world's time and updates it, then reads the NetworkTime singleton, while the
 * Counter system notes every tick that the predicted group runs.
 */
using Engine.Entities;
using Engine.Netcode;

namespace Engine.Tests;

public sealed class LocalTicksTests
{
    [Manual]
    [InGroup<PredictedGroup>]
    sealed class Counter : SystemBase
    {
        public List<(int Tick, double Moment)> Ticks { get; } = [];

        /// <summary>
        /// Notes the time in ticks as well as the number, which shows that each tick sees its own
        /// moment and not that of the frame.
        /// </summary>
        protected override void OnUpdate() =>
            Ticks.Add(((int)World.Singleton<NetworkTime>().ServerTick.Index, Math.Round(Elapsed * 60, 3)));
    }

    /// <summary>Plays frames of uneven length. All times are in ticks.</summary>
    [Fact]
    public void A_frame_runs_the_ticks_that_are_due_and_tells_how_far_the_next_one_is()
    {
        using var world = new World("solo");
        var counter = world.AddSystem<Counter>();
        _ = new LocalTicks(world);

        // The time adds up to 0.4, 0.8, 1.2, 4.2 and 4.7 ticks. A frame that completes ticks
        // reports the last of them with fraction 1 and their count as the batch, while a frame
        // that completes none reports the part of the next tick that has passed.
        Assert.Equal((0, 0.4f, 1), Frame(0.4f));
        Assert.Equal((0, 0.8f, 1), Frame(0.4f));
        Assert.Equal((1, 1, 1), Frame(0.4f));
        Assert.Equal((4, 1, 3), Frame(3));
        Assert.Equal((4, 0.7f, 1), Frame(0.5f));
        Assert.Equal([(1, 1), (2, 2), (3, 3), (4, 4)], counter.Ticks);

        (int Tick, float Fraction, int Batch) Frame(float length)
        {
            world.Time = new WorldTime(world.Time.Elapsed + length / 60, length / 60);
            world.Update();
            var time = world.Singleton<NetworkTime>();
            return ((int)time.ServerTick.Index, MathF.Round(time.ServerTickFraction, 3), time.SimulationStepBatchSize);
        }
    }
}
