/*
 * Passes values from the game world to sound instances that AudioSoundSystem has created. The
 * skin, item and surface systems each look for sounds with their marker and a linked character,
 * set the parameter and remove the marker, so they handle a sound once. The last system has no
 * marker: it compares the wanted values with those last sent and runs on for as long as the sound
 * exists. Markers are removed through a command buffer that is played back after the loop, so the
 * query isn't changed while it is read.
 */
using Engine.Character;
using Engine.Physics;
using Pexa.Common;
using Pexa.Common.Audio;

namespace Pexa.Client.Audio;

// Each of these systems sends one kind of parameter to a sound before it starts. While data is missing, the sound keeps
// its marker and is tried again.

[InGroup<InitializationGroup>]
[After<AudioSoundSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioCharacterSkinTypeUpdateSystem : SystemBase
{
    protected override void OnCreate() => Require<CharactersSkinTypeSingletonStorage>();

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in World.Query<AudioSound, AudioCharacterSkin, AudioCharacterLink>())
        {
            // A character without a Skin leaves the marker in place, so the sound comes up again
            // in the next update.
            if (!World.TryGet(row.Get<AudioCharacterLink>().CharacterEntity, out Skin skin))
                continue;
            World.Singleton<CharactersSkinTypeSingletonStorage>().Apply(row.Get<AudioSound>().Event, skin.Id);
            commands.Remove<AudioCharacterSkin>(row.Entity);
        }
        commands.Playback();
    }
}

[InGroup<InitializationGroup>]
[After<AudioSoundSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioPickupSkinTypeUpdateSystem : SystemBase
{
    /// <summary>
    /// AudioSoundService tests parameter names against this prefix to decide which sounds get an
    /// AudioPickupSkin marker.
    /// </summary>
    public const string ParameterPrefix = "pickup_skin_";

    protected override void OnCreate() => Require<ItemSkinsNameDataTable>();

    protected override void OnUpdate()
    {
        var names = World.Singleton<ItemSkinsNameDataTable>().Names;
        using var commands = World.NewCommands();
        foreach (var row in World.Query<AudioSound, AudioPickupSkin, AudioCharacterLink>())
        {
            // The hand is needed even if the request names both type and skin; without it the
            // sound waits.
            if (!World.TryGet(row.Get<AudioCharacterLink>().CharacterEntity, out ItemHandCharacter hand))
                continue;
            var pickup = row.Get<AudioPickupSkin>();
            // Type and skin fall back separately. A request for type 3 and skin 0, with type 5 and
            // skin 7 in the hand, looks up the pair (3, 7).
            var type = pickup.PickupType != 0 ? pickup.PickupType : hand.Type.EnumValue;
            var skin = pickup.PickupSkinId != 0 ? pickup.PickupSkinId : hand.SkinId;
            // The item's name completes the parameter's name and the label is its value. A pair
            // that isn't in the table sets nothing, but the marker goes all the same.
            if (names.TryGetValue(new ItemSkinPair(type, skin), out var name))
                row.Get<AudioSound>().Event.SetParameter(ParameterPrefix + name.Item, name.Label);
            commands.Remove<AudioPickupSkin>(row.Entity);
        }
        commands.Playback();
    }
}

[InGroup<SimulationGroup>]
[After<PredictedGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioSurfaceUpdateSystem : SystemBase
{
    public const string Parameter = "surface";

    Query _sounds = null!;

    protected override void OnCreate()
    {
        Require<ConstantSingleton>();
        Require<PhysicsWorld>();
        Require(
            _sounds = Query().All<AudioSound, AudioCharacterLink, LocalTransform, AudioSurface>(),
            nameof(AudioSurface)
        );
    }

    protected override void OnUpdate()
    {
        var constants = World.Singleton<ConstantSingleton>();
        var filter = new CollisionFilter(constants.CharacterLayer, constants.GroundLayer);
        using var commands = World.NewCommands();
        foreach (var row in _sounds)
        {
            var from = row.Get<LocalTransform>().Position;
            var character = row.Get<AudioCharacterLink>().CharacterEntity;
            // One NaN coordinate makes the squared length NaN, so this single test covers all
            // three. Such a sound keeps its marker, as does one whose character has no body.
            if (float.IsNaN(from.LengthSquared()) || !World.TryGet(character, out KinematicCharacterBody body))
                continue;
            // Removed before the ground is checked, so a sound made in mid-air goes without a
            // surface and isn't tried again on landing.
            commands.Remove<AudioSurface>(row.Entity);
            if (!body.IsGrounded)
                continue;
            // The ray reaches one unit down from the sound, for example from a height of 1.5 to
            // 0.5. Only if it hits nothing does the ground that the body stands on count; a hit
            // entity without a Surface sets nothing.
            var isHit = World.Singleton<PhysicsWorld>().CastRay(from, from - Vector3.UnitY, filter, out var hit);
            if (World.TryGet(isHit ? hit.Entity : body.GroundHit.Entity, out Surface surface))
                row.Get<AudioSound>().Event.SetParameter(Parameter, surface.Type.EnumValue);
        }
        commands.Playback();
    }
}

/// <summary>Sends the sounds' other parameters whenever their values change.</summary>
[InGroup<InitializationGroup>]
[After<AudioSoundSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioUpdateFloatParametersSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in World.Query<FloatParameter, AudioFloatParameter, AudioSound>())
        {
            var parameters = row.Buffer<FloatParameter>();
            var sent = row.Buffer<AudioFloatParameter>();
            // Entry i of both buffers belongs to parameter i of the definition. The shorter length
            // bounds the loop, as the buffers are filled by different code.
            for (var i = 0; i < Math.Min(parameters.Length, sent.Length); i++)
            {
                var value = parameters[i].Value;
                // The margin grows with the values: at 1000 it is about 0.001, at 1 about
                // 0.000001. Two zeros give a margin of 0 and still count as equal, because the
                // comparison includes it.
                var margin = 1e-6f * Math.Max(Math.Abs(value), Math.Abs(sent[i].CurrentValue));
                if (Math.Abs(value - sent[i].CurrentValue) <= margin)
                    continue;
                row.Get<AudioSound>().Event.SetParameter(sent[i].ParameterID, value);
                sent[i].CurrentValue = value;
            }
        }
    }
}
