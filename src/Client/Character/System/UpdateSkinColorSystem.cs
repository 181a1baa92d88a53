/*
 * Brings the skin and hair colours of body parts in line with what each player has chosen, or with
 * the skin's defaults. OnUpdate works out both colour indices, compares them with those last
 * applied in ActualSkinData, and only on a difference looks them up in the palette and writes them
 * to the parts.
 */
using Pexa.Common.Palette;

namespace Pexa.Client.Character;

/// <summary>Sets the skin and hair colours that players have chosen.</summary>
[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class UpdateSkinColorSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        _characters = Query().All<Skin, ActualSkinData>();
        Require<CharacterSkinReferenceMapBlob>();
        Require<PaletteComponent>();
    }

    protected override void OnUpdate()
    {
        var skins = World.Singleton<CharacterSkinReferenceMapBlob>().Blob;
        var palette = World.Singleton<PaletteComponent>().Palette;
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            ref readonly var skin = ref row.Get<Skin>();
            ref var actual = ref row.Get<ActualSkinData>();
            // Without its linked parts the body can't be coloured, so nothing is stored and the
            // next update tries again.
            if (!World.Has<LinkedEntity>(actual.GradeEntity))
                continue;
            var isKnown = skins.TryGetValue(skin.Id, out var reference);
            // Index 0 means no choice: a chosen 0 with a default of 12 gives 12, while a chosen 5
            // stays 5.
            var skinColor = skin.SkinColor != 0 ? skin.SkinColor : reference.DefaultSkinColor;
            var hairColor = skin.HairColor != 0 ? skin.HairColor : reference.DefaultHairColor;
            if (actual.SkinColor == skinColor && actual.HairColor == hairColor)
                continue;
            // Stored before the check for an unknown skin, so the error is logged once for these
            // colours and not in every update.
            actual.SkinColor = skinColor;
            actual.HairColor = hairColor;
            if (!isKnown)
            {
                Log.Error($"Skin {skin.Id} data not found");
                continue;
            }
            foreach (var part in World.TryBuffer<LinkedEntity>(actual.GradeEntity))
            {
                // Only parts that already carry a SkinColor take part, and they get both colours.
                if (!World.Has<SkinColor>(part.Value))
                    continue;
                commands.Add(part.Value, new SkinColor { Value = palette.GetColorByIndex(skinColor) });
                commands.Add(part.Value, new HairColor { Value = palette.GetColorByIndex(hairColor) });
            }
        }
        commands.Playback();
    }
}
