using Engine.Audio;
using Engine.Content;
using Engine.Tweens;
using Pexa.Common;
using Pexa.Common.Character.Skins;
using Pexa.Common.Serialization;
using Pexa.Generated;

namespace Pexa.Client.Audio;

/// <summary>What each hero sounds like when it moves and when it speaks, as <c>content/voices.json</c> says. One a world that is heard.</summary>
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

    /// <summary>A skin that is not listed leaves the sound as it is.</summary>
    public void Apply(EventInstance sound, int skinId)
    {
        if (TryGetSkinType(skinId, out var skin))
            sound.SetParameter(SkinParameter, skin.EnumValue);
        if (TryGetSkinVoiceType(skinId, out var voice))
            sound.SetParameter(VoiceParameter, voice.EnumValue);
    }
}
