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

/// <summary>Plays for a client at which nobody sits, roughly as a person would: makes for the nearest rival with a
/// camera that never rests, and now and then swerves, jumps or hits.</summary>
[Manual]
[InGroup<GatherInputGroup>]
[After<ReadPlayerInputSystem>]
public sealed class WanderSystem : SystemBase
{
    /// <summary>Share of the way to the rival's direction that the camera turns in a frame.</summary>
    const float Turning = 0.08f;

    Query _own = null!,
        _rivals = null!;
    XorShift _random;
    Command _held = Command.None;
    double _nextChange;

    protected override void OnCreate()
    {
        _own = Query().All<OwnedLocally, Health, LocalTransform, Command>();
        _rivals = Query().All<Health, LocalTransform, Command>().None<OwnedLocally>();
        _random = XorShift.At((uint)World.Singleton<ClientFlowState>().PlayerCredentials.PlayerId);
        Require(_own, "the player's hero");
    }

    protected override void OnUpdate()
    {
        if (Elapsed >= _nextChange)
            ChangeMind();

        foreach (var row in _own)
        {
            var place = row.Get<LocalTransform>().Position;
            var way = NearestRival(place) - place;
            var turn = Rotations.Positive(MathF.Atan2(way.X, way.Z) * Euler.ToDegrees - _held.LookYaw + 180) - 180;
            _held.LookYaw = Rotations.Positive(_held.LookYaw + Turning * turn);
            _held.LookPitch = 20;
            _held.CameraPosition = place + Vector3.Transform(new Vector3(0, 3, -5), Rotations.AboutUp(_held.LookYaw));
            if (row.Get<Health>().IsDead)
                continue;

            var command = _held with { Tick = World.Singleton<NetworkTime>().InputTargetTick };
            command.RoundView();
            row.Buffer<Command>().Put(command);
        }
    }

    void ChangeMind()
    {
        _nextChange = Elapsed + _random.NextFloat(0.2f, 0.8f);
        _held.Direction =
            _random.NextInt(3) == 0 ? Vector2.Normalize(new Vector2(_random.NextInt(2) * 2 - 1, 1)) : Vector2.UnitY;
        _held.SetButton(Buttons.Jump, _random.NextInt(4) == 0);
        _held.SetButton(Buttons.Tap, _random.NextInt(3) == 0);
    }

    Vector3 NearestRival(Vector3 place)
    {
        var nearest = place + new Vector3(0, 0, 1000);
        foreach (var row in _rivals)
            if (
                row.Get<LocalTransform>().Position is var other
                && Vector3.Distance(other, place) < Vector3.Distance(nearest, place)
            )
                nearest = other;
        return nearest;
    }
}
