using Engine.Character;
using Engine.Scenes.Authored;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.MovingPlatform.Authoring;

/// <summary>Makes an object a moving platform, together with everything within it. Heroes can ride on it, and are
/// pushed by it.</summary>
sealed class MoveTrait : SceneTrait<MoveTrait.Move>
{
    public sealed class Move : PlatformWay
    {
        /// <summary>Points of the route, relative to the object's own position. Each is [x, y, z] or an object with the
        /// members of <see cref="PlatformStop"/>.</summary>
        public JToken[] Points { get; set; } = [];

        /// <summary>Rotation about the object's own up axis, in degrees a second.</summary>
        public float Spin { get; set; }

        /// <summary>Seconds of the route that are skipped at the start.</summary>
        public float Ahead { get; set; }

        /// <summary>Whether the platform stops at each point until a state machine starts it again. <see cref="Held"/>:
        /// whether it also waits at the first point when the level begins.</summary>
        public bool Stops { get; set; }
        public bool Held { get; set; }
    }

    public override int Order => -5;

    protected override void Build(AuthoredObject target, Move value)
    {
        if (target.Carrier != null)
            throw new ContentException(
                "What lies within something that moves can't move on its own. Put it beside it."
            );
        if (value.Points.Length == 1)
            throw new ContentException("One point is no way. Give two or more, or only a \"Spin\".");
        if (value.Points.Length == 0 && value.Spin == 0)
            throw new ContentException("Nothing moves here: \"Points\" or a \"Spin\" is missing.");
        if (!(value.Speed > 0 && value.TurnSpeed > 0))
            throw new ContentException("A speed is above 0.");

        value.Route =
        [
            .. value.Points.Select(point =>
                point is JArray
                    ? new PlatformStop { At = target.Read<Vector3>(point) }
                    : target.Read<PlatformStop>(point)
            ),
        ];
        if (value.Turns && value.Spin != 0)
            throw new ContentException("Points that turn leave no room for a \"Spin\".");

        target.Carries = true;
        var rate = target.World.TrySingleton(out TickRate rates) ? rates.SimulationTickRate : 60;
        var (pool, loop) = value.Route.Length > 0 ? value.ToTimetable(target.Transform, rate) : (null, 0);
        var start =
            pool == null
                ? target.Transform.Rigid
                : new RigidTransform(pool.BlobArray[0].Rotation, pool.BlobArray[0].Position);
        var begin = new NetworkTick(0);
        target.Add(
            new MovingPlatform
            {
                Mode =
                    value.Turns ? EPlatformMode.Rotation
                    : value.Loop ? EPlatformMode.Looping
                    : EPlatformMode.PingPong,
                DisableAutomovement = value.Stops,
                InitializePaused = value.Held,
                StartMoveTick = begin,
                PauseMoveTick = value.Held ? begin : NetworkTick.Invalid,
                WayPoints = pool,
                FullTimeLoop = loop,
                VerticalRotationSpeed = value.Spin,
                StartRotation = start.rot,
                CurrentFixedRateTransform = start,
                PreviousFixedRateTransform = start,
            }
        );
        target.Add(new LocalTransform(start.pos, start.rot, target.Transform.Scale));
        target.Add(
            new Interpolation
            {
                InterpolationFromTransform = start,
                InterpolatePosition = 1,
                InterpolateRotation = 1,
            }
        );
        target.AddBuffer<MovingPlatformChilds>();
        target.Add(new TrackedTransform(start));
        if (value.Ahead != 0)
            target.Add(new MovingPlatformPhase { Ticks = TimeExtensions.TicksByRate(value.Ahead, rate) });
    }
}
