/*
 * Works with the taunts and emojis of the customization wheel: playing a taunt, selecting a slot
 * and filling one. Input that serves as an index is checked against the last valid index before it
 * is sent. Playing and selecting need both the player and their character, while filling a slot
 * needs the player alone, or nobody if it is for everybody.
 */
using Engine.Entities;
using Pexa.Common.Animation;
using Pexa.Common.Player;
using Pexa.Common.RPC.Cheats;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Match/Wheel/Play taunt")]
public sealed class PlayTauntCheat(CheatedMatch match) : PlayerCheat(match)
{
    [Variable("Taunt")]
    public int Taunt;

    /// <summary>
    /// The range comes from the taunts loaded in the match: 5 of them allow 0 to 4. The player is
    /// looked up first, so a wrong name is reported before a wrong taunt.
    /// </summary>
    public override void Execute() =>
        Match.Send(
            new PlayTauntRpcRequest
            {
                Player = Match.Player(Player),
                Character = Match.CharacterOf(Player),
                TauntID = Within(Taunt, 0, Match.World.Singleton<TauntClipsData>().Taunts.Taunts.Length - 1, "Taunt"),
            }
        );
}

[ExecutableCommand("Match/Wheel/Select slot")]
public sealed class SelectWheelSlotCheat(CheatedMatch match) : PlayerCheat(match)
{
    [Variable("Slot")]
    public int Slot;

    /// <summary>
    /// Slots count from 0, hence the limit of MaxSlots - 1. The check precedes the cast to byte,
    /// which would wrap a negative number.
    /// </summary>
    public override void Execute() =>
        Match.Send(
            new SelectCustomizationSlotRpcRequest
            {
                Player = Match.Player(Player),
                Character = Match.CharacterOf(Player),
                Slot = (byte)Within(Slot, 0, WheelSlot.MaxSlots - 1, "Slot"),
            }
        );
}

[ExecutableCommand("Match/Wheel/Set slot")]
public sealed class SetWheelSlotCheat(CheatedMatch match) : PlayersCheat(match)
{
    [Variable("Slot")]
    public int Slot;

    /// <summary>
    /// Chooses which kind of thing Id refers to, as the same number can be sent for a taunt or an
    /// emoji.
    /// </summary>
    [Variable("Emoji")]
    public bool IsEmoji;

    [Variable("Id")]
    public int Id = 1;

    public override void Execute()
    {
        // Checked before the branch, so both requests get a valid index.
        var index = Within(Slot, 0, WheelSlot.MaxSlots - 1, "Slot");
        var slot = new WheelSlot
        {
            CustomizationType = IsEmoji ? PlayerSetup.EmojiSlots : PlayerSetup.TauntSlots,
            Id = Id,
        };
        if (IsForAll)
            Match.Send(new SetWheelActionForAllPlayersRpcRequest { SlotId = index, WheelSlot = slot });
        else
            Match.Send(
                new SetWheelActionRpcRequest
                {
                    Player = Match.Player(Player),
                    SlotId = index,
                    WheelSlot = slot,
                }
            );
    }
}
