/*
 * Reads the script value UserConstants through its converter at each dispatch and stores nothing
 * here; IsNameAllowed takes its length limits from the result.
 */
using Pexa.Meta.Models.Users;

namespace Pexa.Meta.Operations;

public static partial class UserConstantsQuery
{
    public sealed record GetUserConstants : IQuery<UserConstants>
    {
        public sealed class Handler(IJsExecutor executor, JsConverters converters)
            : QueryHandler<GetUserConstants, UserConstants>
        {
            public override UserConstants Handle(GetUserConstants request) =>
                executor.GetValueByName("UserConstants", converters.UserConstants);
        }
    }
}
