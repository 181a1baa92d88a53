namespace Pexa.Common.Player;

/// <summary>A player's choices for a match.</summary>
public sealed class PlayerSetup
{
    /// <summary>Kinds of cosmetic items in the slots of the wheel, with the same numbers as in the menus.</summary>
    public const byte TauntSlots = 4,
        EmojiSlots = 5;

    public PlayerInfo PlayerInfo { get; set; }
    public PickupSkin[] PickupSkins { get; set; } = new PickupSkin[WheelSlot.MaxSlots];
    public WheelSlot[] WheelSlots { get; set; } = new WheelSlot[WheelSlot.MaxSlots];

    /// <summary>Creates the choices for a player who comes without the menus: all taunts are on the wheel, followed by
    /// emojis.</summary>
    public static PlayerSetup Guest(MatchContent content, in PlayerInfo info)
    {
        var wheel = new WheelSlot[WheelSlot.MaxSlots];
        var taunts = Math.Min(wheel.Length, content.Taunts.Count);
        for (var i = 0; i < wheel.Length; i++)
            wheel[i] =
                i < taunts
                    ? new WheelSlot { CustomizationType = TauntSlots, Id = i }
                    : new WheelSlot { CustomizationType = EmojiSlots, Id = i - taunts + 1 };
        return new PlayerSetup
        {
            PlayerInfo = info,
            PickupSkins = [],
            WheelSlots = wheel,
        };
    }

    /// <summary>Adds the choices to an entity that describes the player.</summary>
    public void AddTo(World world, Entity entity)
    {
        world.Add(entity, PlayerInfo);
        world.AddBuffer<WheelSlot>(entity).CopyFrom(WheelSlots);
        world.AddBuffer<PickupSkin>(entity).CopyFrom(PickupSkins);
    }
}
