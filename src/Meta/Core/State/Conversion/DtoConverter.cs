using Google.Protobuf;

namespace Pexa.Meta.State;

/// <summary>Converts records of the player's state back to protobuf messages. A <c>ToDto</c> method is generated for
/// each record in <c>Player.layout</c>. Free slots are left out; bit sets and nested records are always sent whole, and
/// a time that isn't set is sent as -1.</summary>
public static partial class DtoConverter
{
    public static KeyValuePair<string, string> ToDto(this StorageElement fb) => new(fb.KeyText, fb.ValueText);

    static void CopyDelta(Order fb, quibDTO.Order dto) => dto.Delta = ToDto(fb.Delta).ToByteString();

    static void CopyNicknameChangeCounter(PlayerCounters fb, pexaDTO.PlayerCounters dto) =>
        dto.NicknameChangeCounter = fb.NicknameChangeCounter == 0 ? null : fb.NicknameChangeCounter;

    /// <summary>Copies the settings. Two long keys may be cut to the same key; in that case the later setting is
    /// used.</summary>
    static void CopySettings(PlayerSettings fb, quibDTO.PlayerSettings dto)
    {
        foreach (var setting in fb.SettingsList.Where(setting => !setting.IsEmpty()))
            dto.Settings[setting.KeyText] = setting.ValueText;
    }
}
