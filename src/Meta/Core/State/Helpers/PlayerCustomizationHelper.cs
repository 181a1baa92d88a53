using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.State;

public static class PlayerCustomizationHelper
{
    /// <summary>Returns the owned ids from the first entry of a type. <see cref="PlayerProfileHelper"/> reads all
    /// entries.</summary>
    public static IEnumerable<int> CustomizationByType(this Player player, CustomizationType type) =>
        player
            .PlayerCustomization.AllCustomizationsList.Where(items => items.Type == (int)type)
            .Take(1)
            .SelectMany(items => items.IdsList)
            .Where(id => !id.IsEmpty());

    public static bool IsCustomizationUnlocked(this Player player, CustomizationType type, int id) =>
        player.CustomizationByType(type).Contains(id);

    /// <summary>Adds each id to one of the two lists, depending on whether the player owns it.</summary>
    public static void FillCustomization(
        this Player player,
        IEnumerable<int> allIds,
        CustomizationType type,
        ICollection<int> unlocked,
        ICollection<int> locked
    )
    {
        var owned = player.CustomizationByType(type).ToHashSet();
        foreach (var id in allIds)
            (owned.Contains(id) ? unlocked : locked).Add(id);
    }

    /// <summary>Returns the items on the wheel by their position. If there are two for the same position, the first is
    /// used.</summary>
    public static IReadOnlyDictionary<int, CustomizationWheelValue> GetEquippedWheelCustomization(this Player player)
    {
        var wheel = new Dictionary<int, CustomizationWheelValue>();
        foreach (var slot in player.PlayerCustomization.WheelList.Where(slot => !slot.IsEmpty()))
            wheel.TryAdd(slot.Position, slot);
        return wheel;
    }

    public static bool IsWheelCustomizationEquipped(
        this Player player,
        int id,
        CustomizationWheelType type,
        out int slotId
    )
    {
        var found = player.PlayerCustomization.WheelList.Find(slot => slot.Id == id && slot.Type == type);
        slotId = found?.Position ?? PlayerStateConstants.EMPTY_ID;
        return found != null;
    }

    /// <summary>Whether a type of pickup has this skin. If no skin was chosen for it, it has the default
    /// skin.</summary>
    public static bool IsPickupSkinEquipped(this Player player, int pickupType, int pickupSkinId, bool isDefault)
    {
        var chosen = player.PlayerCustomization.PickupsList.Where(slot => slot.Pickup == pickupType);
        return chosen.Any(slot => slot.Skin == pickupSkinId) || (isDefault && !chosen.Any());
    }

    public static CustomizationType ConvertToCustomizationType(this CustomizationWheelType wheelType) =>
        wheelType switch
        {
            CustomizationWheelType.Taunt => CustomizationType.Taunt,
            CustomizationWheelType.Emoji => CustomizationType.Emoji,
            _ => throw new ArgumentOutOfRangeException(nameof(wheelType), wheelType, null),
        };

    public static CustomizationWheelType ConvertFromCustomizationType(this CustomizationType type) =>
        type switch
        {
            CustomizationType.Taunt => CustomizationWheelType.Taunt,
            CustomizationType.Emoji => CustomizationWheelType.Emoji,
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, null),
        };
}
