namespace Pexa.Common.Player;

/// <summary>What a player brings into a match.</summary>
public sealed class PlayerSetup
{
    /// <summary>What a slot of the wheel holds, numbered as the kinds of cosmetics in the meta game.</summary>
    public const byte TauntSlots = 4,
        EmojiSlots = 5;

    public PlayerInfo PlayerInfo { get; set; }
    public PickupSkin[] PickupSkins { get; set; } = new PickupSkin[WheelSlot.MaxSlots];
    public WheelSlot[] WheelSlots { get; set; } = new WheelSlot[WheelSlot.MaxSlots];

    /// <summary>For somebody who comes without the menus: all taunts on the wheel, and emojis in the rest of
    /// it.</summary>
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

    /// <summary>Onto an entity that describes the player.</summary>
    public void AddTo(World world, Entity entity)
    {
        world.Add(entity, PlayerInfo);
        world.AddBuffer<WheelSlot>(entity).CopyFrom(WheelSlots);
        world.AddBuffer<PickupSkin>(entity).CopyFrom(PickupSkins);
    }
}
