using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Enums;
using Pexa.Common.Ranged;

namespace Pexa.Client.Audio;

/// <summary>Tells the player by a sound that a shot of theirs has hit somebody, who is mostly too far away to be
/// heard.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioShotHitSystem : SystemBase
{
    const string Sound = "toys/bullseye";

    /// <summary>Ticks within which further hits count as the same one. The server may date a hit a little differently
    /// than the client did.</summary>
    const int SameHit = 5;

    NetworkTick _last;

    protected override void OnCreate()
    {
        Require<SoundServiceSingletonStorage>();
        Require<ItemWithRangedWeaponAssociationSingletonStorage>();
    }

    protected override void OnUpdate()
    {
        var weapons = World.Singleton<ItemWithRangedWeaponAssociationSingletonStorage>();
        foreach (var row in World.Query<CharacterTag, HitmarkHolder, HitReactionComponent>())
        {
            ref readonly var mark = ref row.Get<HitmarkHolder>();
            ref readonly var hit = ref row.Get<HitReactionComponent>();
            if (
                !mark.HitTick.IsValid
                || (_last.IsValid && mark.HitTick.TicksSince(_last) <= SameHit)
                || !World.IsEnabled<OwnedLocally>(mark.Character)
                // Whoever falls into a trap is credited to the last shooter, but was not hit again.
                || hit.ActualSource != mark.Character
                || !weapons.TryGetItemRangedPresetHash(hit.ItemType, out _)
            )
                continue;
            _last = mark.HitTick;
            World.Singleton<SoundServiceSingletonStorage>().Service.Mixer.Play(Sound);
        }
    }
}
