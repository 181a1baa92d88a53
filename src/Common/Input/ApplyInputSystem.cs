using Engine.Character;

namespace Pexa.Common.Input;

/// <summary>Runs first in a tick, and gives each character the commands of this tick and the last. A missing command is
/// predicted, except for the local player: the player's own view would jerk.</summary>
[InGroup<InputCommandGroup>]
public sealed class ApplyInputSystem : SystemBase
{
    /// <summary>Maximum distance between a character and its camera. If the received camera is farther away, it is
    /// replaced by a default one.</summary>
    const float MaxCameraDistance = 12;

    /// <summary>Distance of the default camera, behind and above the character.</summary>
    const float Distance = 4.5f;

    /// <summary>Square of the horizontal length below which a direction counts as vertical, and so gives no
    /// heading.</summary>
    const float Upright = 4.4e-6f;

    Query _characters = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<NetworkTime>();
        _characters = Query()
            .Simulated()
            .All<InputData, Input, CharacterControl, CurrentInput>()
            .All<Health, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        var tick = World.Singleton<NetworkTime>().ServerTick;
        foreach (var row in _characters)
        {
            ref var control = ref row.Get<CharacterControl>();
            ref readonly var transform = ref row.Get<LocalTransform>();
            var isBot = row.IsEnabled<AIControlledTag>();
            if (row.Get<Health>().IsDead)
            {
                UseDefaultCamera(ref control, transform, isBot);
                continue;
            }

            ref readonly var data = ref row.Get<InputData>();
            var commands = row.Buffer<Input>();
            commands.TryGetLatest(tick, out var now);
            if (now.Tick != tick && !row.IsEnabled<OwnedLocally>())
                now = commands.PredictInput(data, tick);
            if (!commands.TryGetLatest(tick.Add(-1), out var before))
                before = commands.PredictInput(data, tick.Add(-1));
            row.Get<CurrentInput>() = new CurrentInput { Value = now, PervInput = before };

            control.MoveVector = new Vector3(now.Direction.X, 0, now.Direction.Y);
            control.NoClipUp = now.NoClipUp;
            control.NoClipDown = now.NoClipDown;
            control.LookYaw = now.LookYaw;
            control.LookPitch = now.LookPitch;
            control.CameraPosition = now.CameraPosition;
            if (Vector3.DistanceSquared(now.CameraPosition, transform.Position) > MaxCameraDistance * MaxCameraDistance)
                UseDefaultCamera(ref control, transform, isBot);
        }
    }

    static void UseDefaultCamera(ref CharacterControl control, in LocalTransform transform, bool isBot)
    {
        control.CameraPosition = transform.Position + Distance * (transform.Up - transform.Forward);
        control.LookPitch = 0;
        var hasHeading = !isBot && transform.Forward.Horizontal().LengthSquared() >= Upright;
        control.LookYaw = hasHeading ? transform.Rotation.Yaw() : 0;
    }
}
