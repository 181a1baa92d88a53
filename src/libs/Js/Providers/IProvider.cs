namespace Quorl;

/// <summary>Gives a value on demand, without telling where from.</summary>
public interface IProvider<out TResult>
{
    TResult Get();
}

public interface IProvider<in TArg, out TResult>
{
    TResult Get(TArg arg);
}

public interface IProvider<in TArg1, in TArg2, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3);
}

public interface IProvider<in TArg1, in TArg2, in TArg3, in TArg4, out TResult>
{
    TResult Get(TArg1 arg1, TArg2 arg2, TArg3 arg3, TArg4 arg4);
}
