using Google.Protobuf;

namespace Pexa.Meta.State;

/// <summary>Turns records back into messages: each record of <c>Player.layout</c> has a generated <c>ToDto</c>. Free
/// slots are left out; bit sets and nested records are always sent whole, an unset time as -1.</summary>
public static partial class DtoConverter
{
    public static KeyValuePair<string, string> ToDto(this StorageElement fb) => new(fb.KeyText, fb.ValueText);

    static void CopyDelta(Order fb, quibDTO.Order dto) => dto.Delta = ToDto(fb.Delta).ToByteString();

    static void CopyNicknameChangeCounter(PlayerCounters fb, pexaDTO.PlayerCounters dto) =>
        dto.NicknameChangeCounter = fb.NicknameChangeCounter == 0 ? null : fb.NicknameChangeCounter;

    /// <summary>Two long keys can be cut to the same one; the later counts.</summary>
    static void CopySettings(PlayerSettings fb, quibDTO.PlayerSettings dto)
    {
        foreach (var setting in fb.SettingsList.Where(setting => !setting.IsEmpty()))
            dto.Settings[setting.KeyText] = setting.ValueText;
    }
}
