/*
 * Resets single parts of the level, or the level itself. Each command sends an empty request,
 * whose type alone says what to reset. CheatedMatch throws before anything is sent if no match is
 * running, so the commands have no checks of their own.
 */
using Engine.Entities;
using Pexa.Common.Player;
using Pexa.Common.RPC.Cheats;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Match/Level/Reset level")]
public sealed class ResetLevelCheat(CheatedMatch match) : MatchCheat(match)
{
    public override void Execute() => Match.Send(new LevelResetRpcRequest());
}

[ExecutableCommand("Match/Level/Reset coins")]
public sealed class ResetCollectablesCheat(CheatedMatch match) : MatchCheat(match)
{
    public override void Execute() => Match.Send(new CollectablesResetRpcRequest());
}

[ExecutableCommand("Match/Level/Reset toy stands")]
public sealed class ResetItemDispensersCheat(CheatedMatch match) : MatchCheat(match)
{
    public override void Execute() => Match.Send(new ItemDispenserResetRpcRequest());
}

[ExecutableCommand("Match/Level/Reset the order of toys")]
public sealed class ResetDispenserManagerCheat(CheatedMatch match) : MatchCheat(match)
{
    public override void Execute() => Match.Send(new DispenserManagerResetRpcRequest());
}
