/*
 * Creates the WorldContext singleton once and then rewrites it at four places in the update order.
 * The init system adds an empty context when the components it requires exist, and this in turn
 * lets the update systems run. They share one OnUpdate and differ only in their group and order,
 * so code after each place reads values taken there.
 */
namespace Pexa.Common.LocoStateMachine;

public partial struct WorldContext
{
    /// <summary>Creates the context as soon as the world has everything that it needs, including a character that can
    /// fight.</summary>
    [InGroup<InitializationGroup>]
    public sealed class WorldContextInitSystem : SystemBase
    {
        protected override void OnCreate()
        {
            Require<PhysicsStep>();
            Require<PhysicsWorld>();
            Require<NetworkTime>();
            Require<TickRate>();
            Require<FrameDataComponent>();
        }

        protected override void OnUpdate()
        {
            World.Create(new WorldContext());
            // Stops the system after one run, since the next would create a second WorldContext
            // where one singleton is expected.
            Enabled = false;
        }
    }

    public abstract class WorldContextUpdateSystem : SystemBase
    {
        protected override void OnCreate()
        {
            Require<WorldContext>();
            Require<PhysicsStep>();
            Require<PhysicsWorld>();
            Require<TickRate>();
            Require<NetworkTime>();
        }

        protected override void OnUpdate()
        {
            ref readonly var time = ref World.Singleton<NetworkTime>();
            // Replaces the whole struct, so a field that is left out here returns to its default
            // at each update, even if other code has set it.
            World.Singleton<WorldContext>() = new WorldContext
            {
                WorldName = World.Name,
                ServerOrClient = World.IsServer ? ServerOrClient.Server : ServerOrClient.Client,
                CurrentTick = time.ServerTick,
                NT = time,
                DT = World.Time.Delta,
                PhysicsWorld = World.Singleton<PhysicsWorld>(),
                Gravity = World.Singleton<PhysicsStep>().Gravity,
                SimulationTickRate = World.Singleton<TickRate>().SimulationTickRate,
            };
        }
    }

    [InGroup<PredictedGroup>(First = true)]
    [Before<InputCommandGroup>]
    public sealed class PredictedWorldContextUpdateSystem : WorldContextUpdateSystem;

    [InGroup<PhysicsGroup>(First = true)]
    [Before<BeforePhysicsGroup>]
    public sealed class PhysicsSystemGroupWorldContextUpdateSystem : WorldContextUpdateSystem;

    [InGroup<AfterPhysicsGroup>(First = true)]
    public sealed class AfterPhysicsSystemGroupWorldContextUpdateSystem : WorldContextUpdateSystem;

    [InGroup<PostFixedStepSimulationGroup>]
    public sealed class PostFixedStepWorldContextUpdateSystem : WorldContextUpdateSystem;
}
