using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.State;

public static class PlayerProfileHelper
{
    /// <summary>Adds an item without checking whether the player owns it already. When the entry of its type is full, a
    /// second entry is used.</summary>
    public static void AddCustomization(this PlayerCustomization state, int id, int type)
    {
        foreach (var items in EntriesOf(state, type))
        {
            var free = items.IdsList.Span.IndexOf(PlayerStateConstants.EMPTY_ID);
            if (free < 0)
                continue;
            items.MutateIds(free, id);
            return;
        }
        if (state.AllCustomizationsList.Find(EmptyHelper.IsEmpty) is { } entry)
        {
            entry.Type = type;
            entry.MutateIds(0, id);
        }
    }

    public static bool IsCustomizationUnlocked(this PlayerCustomization state, int id, int type) =>
        EntriesOf(state, type).Any(items => items.IdsList.Span.Contains(id));

    public static bool IsCustomizationUnlocked(this PlayerCustomization state, int id, CustomizationType type) =>
        state.IsCustomizationUnlocked(id, (int)type);

    public static IEnumerable<int> GetAllUnlockedByType(this PlayerCustomization state, int type) =>
        EntriesOf(state, type).SelectMany(items => items.IdsList).Where(id => !id.IsEmpty());

    public static IEnumerable<int> GetAllUnlockedByType(this PlayerCustomization state, CustomizationType type) =>
        state.GetAllUnlockedByType((int)type);

    /// <summary>Whether the profile currently shows another item of this type.</summary>
    public static bool IsChanged(this PlayerCustomization data, CustomizationType type, int id) =>
        Shown(data, type) is { } shown && shown != id;

    public static int GetIndexByType(this PlayerCustomization state, CustomizationType type)
    {
        if (Shown(state, type) is { } shown)
            return shown;
        Log.Error("Invalid type for profile item.");
        return 0;
    }

    static int? Shown(PlayerCustomization state, CustomizationType type) =>
        type switch
        {
            CustomizationType.Avatar => state.AvatarId,
            CustomizationType.Frame => state.FrameId,
            CustomizationType.Bg => state.BackgroundId,
            _ => null,
        };

    static IEnumerable<Customization> EntriesOf(PlayerCustomization state, int type) =>
        state.AllCustomizationsList.Where(items => items.Type == type);
}
