namespace Pexa.Meta.Operations;

/// <summary>Answers a query by calling a function of the rule scripts. The result may be cached and shared with other
/// callers, so clone it before you change it.</summary>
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

    /// <summary>Returns the only argument of the function: a plain value, an argument record, or null.</summary>
    protected virtual object? GetJsArgs(TRequest request) => null;

    protected virtual TResponse HandleResult(TResponse result) => result;

    /// <summary>Whether the rule can be called. If not, the result is the default value of its type.</summary>
    protected virtual bool Validate(TRequest request) => true;

    protected JsProgress GetJsPlayerProgress(Player player) => player.GetJsProgress();
}
