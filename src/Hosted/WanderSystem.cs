/*
 * Steers the locally owned hero by writing one input command per frame for the tick that the
 * network time asks for. Each update first redraws the random part of the command when its time is
 * up, then turns the view towards the nearest rival and puts a copy into the hero's command
 * buffer. The command lives in a field between frames, so the yaw builds up gradually and the
 * drawn direction and buttons hold until the next draw.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Client.Input;
using Pexa.Client.Network;
using Pexa.Common.Character;
using Pexa.Common.Input;
using Command = Pexa.Common.Input.Input;

namespace Pexa.Hosted;

/// <summary>Controls the hero of a client without a player, roughly as a person would. It runs to the nearest rival,
/// keeps turning the camera, and sometimes swerves, jumps or hits.</summary>
[Manual]
[InGroup<GatherInputGroup>]
[After<ReadPlayerInputSystem>]
public sealed class WanderSystem : SystemBase
{
    /// <summary>Share of the angle to the rival that the camera turns in a frame.</summary>
    const float Turning = 0.08f;

    Query _own = null!,
        _rivals = null!;
    XorShift _random;
    Command _command = Command.None;
    double _nextChange;

    protected override void OnCreate()
    {
        _own = Query().All<OwnedLocally, Health, LocalTransform, Command>();
        _rivals = Query().All<Health, LocalTransform, Command>().None<OwnedLocally>();
        // Seeding by player id gives each id its own repeatable series of choices.
        _random = XorShift.At((uint)World.Singleton<ClientFlowState>().PlayerCredentials.PlayerId);
        Require(_own, "the player's hero");
    }

    protected override void OnUpdate()
    {
        if (Elapsed >= _nextChange)
            ChangeMind();

        foreach (var row in _own)
        {
            var position = row.Get<LocalTransform>().Position;
            var toRival = NearestRival(position) - position;
            // Adding 180 before the wrap and subtracting it afterwards gives the shorter way
            // round. With a yaw of 350 and a rival at 10, -340 + 180 wraps to 200 and leaves a
            // turn of 20, of which this frame takes 1.6.
            var turn =
                Rotations.Positive(MathF.Atan2(toRival.X, toRival.Z) * Euler.ToDegrees - _command.LookYaw + 180) - 180;
            _command.LookYaw = Rotations.Positive(_command.LookYaw + Turning * turn);
            _command.LookPitch = 20;
            _command.CameraPosition =
                position + Vector3.Transform(new Vector3(0, 3, -5), Rotations.AboutUp(_command.LookYaw));
            // A dead hero's view still follows the rival, but no command is stored for it.
            if (row.Get<Health>().IsDead)
                continue;

            var next = _command with { Tick = World.Singleton<NetworkTime>().InputTargetTick };
            next.RoundView();
            row.Buffer<Command>().Put(next);
        }
    }

    void ChangeMind()
    {
        _nextChange = Elapsed + _random.NextFloat(0.2f, 0.8f);
        // One draw in three swerves: NextInt(2) * 2 - 1 is -1 or 1, which gives a diagonal to the
        // left or right, normalized to the length of a straight run.
        _command.Direction =
            _random.NextInt(3) == 0 ? Vector2.Normalize(new Vector2(_random.NextInt(2) * 2 - 1, 1)) : Vector2.UnitY;
        _command.SetButton(Buttons.Jump, _random.NextInt(4) == 0);
        _command.SetButton(Buttons.Tap, _random.NextInt(3) == 0);
    }

    Vector3 NearestRival(Vector3 position)
    {
        // With no rival within 1000 units, this point far along the Z axis remains the target, so
        // the caller always has a direction to turn to.
        var nearest = position + new Vector3(0, 0, 1000);
        foreach (var row in _rivals)
            if (
                row.Get<LocalTransform>().Position is var other
                && Vector3.Distance(other, position) < Vector3.Distance(nearest, position)
            )
                nearest = other;
        return nearest;
    }
}
