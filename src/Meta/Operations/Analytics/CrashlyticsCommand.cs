/*
 * Passes a key and its value on to the crash reporter's key setter, so that callers need only the
 * mediator.
 */
using Pexa.Platform;

namespace Pexa.Meta.Operations;

public static partial class CrashlyticsCommand
{
    public sealed record SetCustomKey(string Key, string Value) : ICommand
    {
        public sealed class Handler(ICrashlyticsKeySetter keySetter) : CommandHandler<SetCustomKey, Unit>
        {
            public override Unit Handle(SetCustomKey request)
            {
                keySetter.SetCustomKey(request.Key, request.Value);
                return Unit.Default;
            }
        }
    }
}
