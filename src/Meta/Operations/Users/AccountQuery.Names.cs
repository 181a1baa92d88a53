/*
 * Answers what the game asks about a player's name: whether its form is allowed, what the censor
 * makes of it and what a change costs. The form is judged in C#, with limits and alphabet ranges
 * read from the script engine. The other two queries call a script function by name and convert
 * its result, so the quoted names must match those in the scripts.
 */
using Pexa.Meta.Models.Users;

namespace Pexa.Meta.Operations;

public static partial class AccountQuery
{
    /// <summary>Whether a name has a valid length and is written in a single alphabet.</summary>
    public sealed record IsNameAllowed(string Value) : IQuery<bool>
    {
        public sealed class Handler(IMediator mediator, IJsExecutor executor, JsConverters converters)
            : QueryHandler<IsNameAllowed, bool>
        {
            public override bool Handle(IsNameAllowed request)
            {
                var limits = mediator.Dispatch(new UserConstantsQuery.GetUserConstants());
                // Length counts UTF-16 code units, so most emoji count as two. Both limits are
                // inclusive: with limits of 3 and 12, names of 3 and of 12 units pass.
                var length = request.Value.Length;
                if (length < limits.MinDisplayNameLength || length > limits.MaxDisplayNameLength)
                    return false;
                var symbols = executor.GetValueByName("SymbolsRanges", converters.UsernameRestrictionsConverter);
                return new UsernameChecker(symbols).IsSameUnicodeRange(request.Value);
            }
        }
    }

    public sealed record GetCensoredNickname(string Nickname) : IQuery<CensoredNickname>
    {
        public sealed class Handler : JsQueryHandler<GetCensoredNickname, CensoredNickname>
        {
            protected override string GetJsFuncName => "censureWord";

            protected override IJsConverter<CensoredNickname> GetConverter(JsConverters converters) =>
                converters.CensoredNickname;

            protected override object GetJsArgs(GetCensoredNickname request) => request.Nickname;
        }
    }

    /// <summary>Returns the price for changing the name; null if it is free.</summary>
    public sealed record GetNameChangePrice : IQuery<pexaDTO.Currency?>
    {
        public sealed class Handler : JsQueryHandler<GetNameChangePrice, pexaDTO.Currency?>
        {
            protected override string GetJsFuncName => "getNicknameChangePrice";

            protected override IJsConverter<pexaDTO.Currency?> GetConverter(JsConverters converters) =>
                converters.Currency;
        }
    }
}
