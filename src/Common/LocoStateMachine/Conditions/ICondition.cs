namespace Pexa.Common.LocoStateMachine.Conditions;

// To add a condition, write what it checks:
//
//     public struct Grounded : IQuestion<Grounded, KinematicCharacterBody>
//     {
//         public static bool Answer(in KinematicCharacterBody body) => body.IsGrounded;
//     }
//
// give it a name in ConditionType, and join the two in ConditionTable.
//
// Most conditions check one component, either by a question (IQuestion) or by a number (IMeasure). For others, use
// ICondition, whose type parameters are the condition itself and the components that it reads. For a list on the
// entity, use DynamicBuffer<Element>. If the entity lacks one of them, this is logged and the condition is false. A
// condition must not change anything, store anything or allocate memory.

/// <summary>Common form of all conditions, as ConditionTable stores them.</summary>
public interface ICondition
{
    static abstract bool Evaluate(in Row row, in ConditionValue value, in WorldContext world);
}

/// <summary>Compares a number from one component with the authored value.</summary>
public interface IMeasure<TSelf, T> : ICondition
    where TSelf : IMeasure<TSelf, T>
{
    static abstract float Measure(in T part);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T>(row) && value.Compare(TSelf.Measure(row.Part<T>()));
}

/// <summary>Checks something about a component that is either true or false.</summary>
public interface IQuestion<TSelf, T> : ICondition
    where TSelf : IQuestion<TSelf, T>
{
    static abstract bool Answer(in T part);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T>(row) && value.Compare(TSelf.Answer(row.Part<T>()));
}

public interface IQuestion<TSelf, T1, T2> : ICondition
    where TSelf : IQuestion<TSelf, T1, T2>
{
    static abstract bool Answer(in T1 t1, in T2 t2);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row) && Parts.Has<T2>(row) && value.Compare(TSelf.Answer(row.Part<T1>(), row.Part<T2>()));
}

public interface ICondition<TSelf> : ICondition
    where TSelf : ICondition<TSelf>
{
    static abstract bool Check(in ConditionValue value, in WorldContext world);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        TSelf.Check(value, world);
}

public interface ICondition<TSelf, T1> : ICondition
    where TSelf : ICondition<TSelf, T1>
{
    static abstract bool Check(in T1 t1, in ConditionValue value, in WorldContext world);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row) && TSelf.Check(row.Part<T1>(), value, world);
}

public interface ICondition<TSelf, T1, T2> : ICondition
    where TSelf : ICondition<TSelf, T1, T2>
{
    static abstract bool Check(in T1 t1, in T2 t2, in ConditionValue value, in WorldContext world);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row) && Parts.Has<T2>(row) && TSelf.Check(row.Part<T1>(), row.Part<T2>(), value, world);
}

public interface ICondition<TSelf, T1, T2, T3, T4, T5, T6, T7> : ICondition
    where TSelf : ICondition<TSelf, T1, T2, T3, T4, T5, T6, T7>
{
    static abstract bool Check(
        in T1 t1,
        in T2 t2,
        in T3 t3,
        in T4 t4,
        in T5 t5,
        in T6 t6,
        in T7 t7,
        in ConditionValue value,
        in WorldContext world
    );
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row)
        && Parts.Has<T2>(row)
        && Parts.Has<T3>(row)
        && Parts.Has<T4>(row)
        && Parts.Has<T5>(row)
        && Parts.Has<T6>(row)
        && Parts.Has<T7>(row)
        && TSelf.Check(
            row.Part<T1>(),
            row.Part<T2>(),
            row.Part<T3>(),
            row.Part<T4>(),
            row.Part<T5>(),
            row.Part<T6>(),
            row.Part<T7>(),
            value,
            world
        );
}
