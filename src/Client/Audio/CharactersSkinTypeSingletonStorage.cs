using Engine.Audio;
using Engine.Content;
using Engine.Tweens;
using Pexa.Common;
using Pexa.Common.Character.Skins;
using Pexa.Common.Serialization;
using Pexa.Generated;

namespace Pexa.Client.Audio;

/// <summary>Singleton with the sound types of each hero's movement and voice, read from
/// <c>content/voices.json</c>.</summary>
public sealed class CharactersSkinTypeSingletonStorage(ContentFolder content, EnumNamesBlob enums, SkinContent skins)
    : IComponent
{
    public const string SkinParameter = "skin";
    public const string VoiceParameter = "skin_vo";

    readonly record struct Sounds(CharacterSkinType Skin, CharacterVoiceType Voice);

    readonly Dictionary<int, Sounds> _byId = new AuthoredJson(GameConverters.For(enums))
        .Read<Dictionary<string, Sounds>>(content, "voices.json")
        .ToDictionary(hero => skins.Find(hero.Key).Id, hero => hero.Value);

    public bool TryGetSkinType(int id, out CharacterSkinType type)
    {
        type = _byId.GetValueOrDefault(id).Skin;
        return type.EnumValue != 0;
    }

    public bool TryGetSkinVoiceType(int id, out CharacterVoiceType type)
    {
        type = _byId.GetValueOrDefault(id).Voice;
        return type.EnumValue != 0;
    }

    /// <summary>Sets the skin and voice parameters of a sound. A skin that isn't listed leaves them as they
    /// are.</summary>
    public void Apply(EventInstance sound, int skinId)
    {
        if (TryGetSkinType(skinId, out var skin))
            sound.SetParameter(SkinParameter, skin.EnumValue);
        if (TryGetSkinVoiceType(skinId, out var voice))
            sound.SetParameter(VoiceParameter, voice.EnumValue);
    }
}
