/*
 * Changes the heroes of a match: their names, lives, toys, skins and attacks. Each command checks
 * and converts its input, then sends one request through CheatedMatch. Commands based on
 * PlayersCheat choose between one player and everybody, mostly by sending a different type of
 * request. Depending on the request, the target is given as the player's id or as the character
 * entity.
 */
using System.Numerics;
using System.Text;
using Engine.Entities;
using Pexa.Common.Character.Skins;
using Pexa.Common.Player;
using Pexa.Common.RPC.Cheats;
using Pexa.Common.Spawn.Components;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Match/Heroes/Change name")]
public sealed class ChangeMatchNameCheat(CheatedMatch match) : MatchCheat(match)
{
    /// <summary>
    /// Counts UTF-8 bytes and not characters: 29 plain letters fit, but 15 letters of two bytes
    /// each make 30 and don't.
    /// </summary>
    const int MaxBytes = 29;

    [Variable("Name")]
    public string Name = "Tester";

    public override void Execute()
    {
        // Measured after trimming, since the trimmed name is what gets sent. A name of spaces
        // alone counts 0 bytes and is refused.
        if (Encoding.UTF8.GetByteCount(Name.Trim()) is 0 or > MaxBytes)
            throw new CommandArgumentException($"Name takes 1 to {MaxBytes} bytes.");
        Match.Send(new ChangeNameRequest { NewName = Name.Trim() });
    }
}

[ExecutableCommand("Match/Heroes/Kill")]
public sealed class KillPlayerCheat(CheatedMatch match) : PlayerCheat(match)
{
    public override void Execute() => Match.Send(new KillPlayerRpcRequest { PlayerId = Match.IdOf(Player) });
}

[ExecutableCommand("Match/Heroes/Reset", Description = "A new hero at the start.")]
public sealed class ResetCharacterCheat(CheatedMatch match) : PlayersCheat(match)
{
    /// <summary>
    /// The id is looked up only for a single player. For everybody it is 0, and ResetAll carries
    /// the choice.
    /// </summary>
    public override void Execute() =>
        Match.Send(new CharacterResetRpcRequest { ResetAll = IsForAll, PlayerId = IsForAll ? 0 : Match.IdOf(Player) });
}

[ExecutableCommand("Match/Heroes/Respawn")]
public sealed class RespawnPlayerCheat(CheatedMatch match) : PlayerCheat(match)
{
    [Variable("Strategy")]
    public SpawnPointStrategy Strategy;

    [Variable("Delay in ms")]
    public int Delay;

    [Variable("X", Header = "Specific point")]
    public float X;

    [Variable("Y")]
    public float Y;

    [Variable("Z")]
    public float Z;

    /// <summary>
    /// The delay is checked before the cast to uint, where -1 would turn into more than four
    /// billion; the limit of 60,000 ms is one minute. The point is sent whatever the strategy, with
    /// no rotation.
    /// </summary>
    public override void Execute() =>
        Match.Send(
            new RespawnPlayerRpcRequest
            {
                Identity = Match.IdOf(Player),
                Strategy = Strategy,
                DelayMilliseconds = (uint)Within(Delay, 0, 60_000, "Delay"),
                SpawnPoint = new() { Position = new Vector3(X, Y, Z), Rotation = Quaternion.Identity },
            }
        );
}

[ExecutableCommand("Match/Heroes/Give toy")]
public sealed class GiveItemCheat(CheatedMatch match) : PlayersCheat(match)
{
    /// <summary>
    /// Must be one of the names of ItemType in the match. It is resolved when the command runs, and
    /// an unknown name throws with the list of choices.
    /// </summary>
    [Variable("Toy", Dropdown = nameof(Toys))]
    public string Toy = "Mallet";

    [Variable("Skin")]
    public int Skin;

    public string[] Toys() => Match.ToyNames();

    public override void Execute()
    {
        // The request for everybody names no character, so no player is looked up on that path.
        if (IsForAll)
            Match.Send(new SetItemForAllPlayersRpcRequest { ItemType = Match.Toy(Toy), SkinId = Skin });
        else
            Match.Send(
                new SetPlayerItemRpcRequest
                {
                    Character = Match.CharacterOf(Player),
                    ItemType = Match.Toy(Toy),
                    SkinId = Skin,
                }
            );
    }
}

[ExecutableCommand("Match/Heroes/Infinite toy", Description = "Toys never wear out. Run it again to end that.")]
public sealed class InfiniteItemCheat(CheatedMatch match) : PlayerCheat(match)
{
    /// <summary>
    /// Carries no on or off value, just the character, so the sender can't tell which state a run
    /// leads to.
    /// </summary>
    public override void Execute() => Match.Send(new InfiniteItemRpcRequest { Character = Match.CharacterOf(Player) });
}

[ExecutableCommand("Match/Heroes/Set skin")]
public sealed class SetMatchSkinCheat(CheatedMatch match, SkinContent skins) : PlayersCheat(match)
{
    [Variable("Hero", Dropdown = nameof(Bodies))]
    public string Body = "pip/0";

    [Variable("Skin colour")]
    public int SkinColor;

    [Variable("Hair colour")]
    public int HairColor;

    /// <summary>
    /// Depends on the skin content alone, so the list is also filled without a match.
    /// </summary>
    public string[] Bodies() => [.. skins.Bodies.Select(body => body.Name)];

    public override void Execute()
    {
        if (IsForAll)
            Match.Send(new SetSkinForAllPlayersRpcRequest { Skin = ChosenSkin() });
        else
            Match.Send(new SetSkinForPlayerRpcRequest { Character = Match.CharacterOf(Player), Skin = ChosenSkin() });
    }

    /// <summary>
    /// Finds the chosen body and returns a copy with the two colours replaced; the rest of the skin
    /// stays as the content defines it. Both branches of Execute use it, so the same checks apply
    /// to one player and to all.
    /// </summary>
    Skin ChosenSkin()
    {
        // Checked before Find, so that a wrong name gives an error that lists the choices.
        if (!Bodies().Contains(Body))
            throw new CommandArgumentException($"Hero takes one of: {string.Join(", ", Bodies())}.");

        var colors = skins.Palette.Bake().Colors.Length;
        // The colours are checked before they are cast to ushort, where a negative or too large
        // number would wrap into another one.
        return skins.Find(Body) with
        {
            SkinColor = (ushort)Within(SkinColor, 0, colors, "Skin colour"),
            HairColor = (ushort)Within(HairColor, 0, colors, "Hair colour"),
        };
    }
}

[ExecutableCommand("Match/Heroes/All attack")]
public sealed class AttackForAllCheat(CheatedMatch match) : MatchCheat(match)
{
    public override void Execute() => Match.Send(new PerformAttackForAllPlayersRpcRequest());
}

[ExecutableCommand("Match/Heroes/All jump and attack")]
public sealed class JumpAndAttackForAllCheat(CheatedMatch match) : MatchCheat(match)
{
    /// <summary>
    /// In seconds, unlike the respawn delay, which is in milliseconds.
    /// </summary>
    [Variable("Seconds between", Min = 0, Max = 1)]
    public float Delay = 0.25f;

    public override void Execute() => Match.Send(new PerformJumpAndAttackForAllPlayersRpcRequest { Delay = Delay });
}
