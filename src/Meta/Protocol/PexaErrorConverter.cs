/*
 * Gives the base ErrorConverter its list of error types, built once per converter and returned
 * unchanged by each read.
 */
using Kestro.Networking;

namespace Pexa.Meta.Network;

public sealed class PexaErrorConverter : ErrorConverter
{
    public override IReadOnlyList<Type> Types { get; } =
    [
        typeof(ClientRequestError),
        typeof(Kestro.Networking.Proto.RequestErrorCode),
        typeof(quibDTO.RequestErrorCode),
        typeof(pexaDTO.RequestErrorCode),
        typeof(Kestro.Offline.Proto.RequestErrorCode),
    ];
}
