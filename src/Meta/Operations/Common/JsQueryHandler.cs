namespace Pexa.Meta.Operations;

/// <summary>Answers a query with one call of a rule function. The answer may come from the executor's cache and be
/// shared with other callers: clone what you want to change.</summary>
public abstract class JsQueryHandler<TRequest, TResponse> : QueryHandler<TRequest, TResponse>
    where TRequest : IRequest<TResponse>
{
    JsConverters _modelJsConverters = null!;
    IJsExecutor _jsExecutor = null!;

    protected PlayerState State { get; private set; } = null!;

    protected abstract string GetJsFuncName { get; }

    public void SetDependency(JsConverters converters, IJsExecutor jsExecutor, PlayerState state)
    {
        _modelJsConverters = converters;
        _jsExecutor = jsExecutor;
        State = state;
    }

    public sealed override TResponse Handle(TRequest request)
    {
        if (!Validate(request))
            return default!;
        var argument = GetJsArgs(request);
        return HandleResult(_jsExecutor.CallFunction(GetJsFuncName, GetConverter(_modelJsConverters), [argument]));
    }

    protected abstract IJsConverter<TResponse> GetConverter(JsConverters converters);

    /// <summary>The function's one argument: a plain value, an argument record, or null.</summary>
    protected virtual object? GetJsArgs(TRequest request) => null;

    protected virtual TResponse HandleResult(TResponse result) => result;

    /// <summary>When false, the answer is the default of its type and the rule is not asked.</summary>
    protected virtual bool Validate(TRequest request) => true;

    protected JsProgress GetJsPlayerProgress(Player player) => player.GetJsProgress();
}
