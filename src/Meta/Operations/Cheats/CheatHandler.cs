/*
 * Gives cheat commands a shared online handler: the request to send comes in through the
 * constructor, and the answer is applied inside a state change. HandleResponse passes the answer
 * to Apply, which subclasses override; PlayerCheatHandler does so by filling the player from a
 * complete player message.
 */
namespace Pexa.Meta.Operations;

/// <summary>Sends a cheat without checking it, and applies the server's answer to the player.</summary>
public abstract class CheatHandler<T, TResponse>(
    IARPCExecutor executor,
    IARPCErrorHandler errorHandler,
    PlayerState state,
    MSP.Request request
) : OnlineCommandHandler<T, TResponse>(executor, errorHandler)
    where T : IQueuedCommand
    where TResponse : class, IMessage
{
    protected override MSP.Request Request => request;

    protected override ValidationResult Validate(T command) => ValidationResult.Valid;

    protected override void HandleResponse(TResponse response, T command) =>
        state.Change(player => Apply(player, response, command));

    /// <summary>
    /// Does nothing by default, so a cheat whose answer holds nothing for the player needs no
    /// override.
    /// </summary>
    protected virtual void Apply(Player player, TResponse response, T command) { }
}

/// <summary>Base for cheats whose answer contains the whole player.</summary>
public abstract class PlayerCheatHandler<T>(
    IARPCExecutor executor,
    IARPCErrorHandler errorHandler,
    PlayerState state,
    MSP.Request request
) : CheatHandler<T, pexaDTO.Player>(executor, errorHandler, state, request)
    where T : IQueuedCommand
{
    protected override void Apply(Player player, pexaDTO.Player response, T command) =>
        PlayerConverter.FillPlayer(player, response);
}
