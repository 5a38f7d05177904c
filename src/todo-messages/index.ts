/*
 * Joins the Angular module, which runs the store's injector, with the store slice into one
 * feature, and names the to-do list as its stored path.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { USER_TODO_LIST_NAME } from './names'
import { injector, todoMessagesSlice } from './store'

const todoMessagesModule = angular.module('app.todo-messages', []).run(injector).name

export const todoMessagesFeature = defineFeature({
  module: todoMessagesModule,
  ...todoMessagesSlice,
  storedPaths: [['todoMessages', USER_TODO_LIST_NAME]],
})
